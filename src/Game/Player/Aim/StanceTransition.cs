/*
 * Names a change of stance; a field never set reads NotStated.
 */
namespace Quorvane.Zandrove.Player;

enum StanceTransition
{
    NotStated = 0,
    Crouch = 1,
    Stand = 2,
}
