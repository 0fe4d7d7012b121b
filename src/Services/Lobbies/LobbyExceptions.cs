/*
 * Tell a caller that an operation doesn't fit the player's present lobby state.
 */
namespace Quorvane.Vorn;

public sealed class NotInLobbyException() : VornException("The player is in no lobby; create or join one first.");

public sealed class AlreadyInLobbyException() : VornException("The player is in a lobby already; leave it first.");
