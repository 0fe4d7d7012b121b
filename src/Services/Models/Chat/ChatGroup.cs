/*
 * Carries a chat group's data; setters are internal, yet any holder can alter the Members list.
 */
using Quorvane.Vorn.Player;

namespace Quorvane.Vorn;

public sealed class ChatGroup
{
    public string Id { get; internal set; } = "";
    public string Name { get; internal set; } = "";
    public string AvatarId { get; internal set; } = "";
    public List<VornPlayer> Members { get; internal set; } = [];
}
