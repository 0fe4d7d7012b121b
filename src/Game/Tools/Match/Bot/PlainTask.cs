using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Tools;

/// <summary>In the plain mode, bots do now and then what people rarely do, so that simulated matches try it.</summary>
/// <param name="random">The bot's own.</param>
sealed class PlainTask(WorldRandom random) : BotTask
{
    public override void Act(PlayerController own, PlayerController? enemy, ref PlayerInput input)
    {
        if (enemy != null)
            return;
        input.Jump |= random.Chance(0.002f);
        input.Drop = random.Chance(0.0005f);
        if (random.Chance(0.002f))
            input.SelectSlot = random.Range(WeaponIds.PrimarySlot, WeaponIds.KnifeSlot + 1);
    }
}
