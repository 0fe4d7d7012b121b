using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Bots;

/// <summary>
/// What a mode asks of a bot beside fighting: what to buy, where to be, what to do there. This one asks for nothing but a gun. A mode that
/// wants more derives its own and names it in <see cref="Of"/>. There is one for each client and match, so it may remember things.
/// </summary>
public class BotTask
{
    /// <param name="random">The bot's own.</param>
    public static BotTask Of(GameController game, LevelWays ways, WorldRandom random) => game switch
    {
        DefuseController rounds => new DefuseTask(rounds, ways, random),
        _ => new BotTask(),
    };

    /// <summary>Nobody can walk yet.</summary>
    public virtual bool MustStay => false;

    /// <summary>In a moment they can: whoever looked at friends until then turns to where they will go.</summary>
    public virtual bool IsAboutToGo => false;

    /// <summary>There is more to lose than the own life: the bot doesn't run from a fight.</summary>
    public virtual bool MustFight => false;

    /// <summary>What to buy. Asked once in each life, as soon as buying is allowed.</summary>
    /// <param name="random">The bot's own.</param>
    public virtual WeaponParameters? ChooseGun(GameController game, WorldRandom random)
    {
        WeaponParameters[] guns = [.. game.WeaponParametersTable.Where(weapon => weapon is GunParameters && game.CanBuy(weapon))];
        return guns.Length > 0 ? guns[random.Range(0, guns.Length)] : null;
    }

    /// <summary>
    /// Where the bot must be. It goes there whenever it fights nobody, and then stays and looks about. It is asked in each frame, and each
    /// new place costs a search: name some fixed ones.
    /// </summary>
    /// <returns>Null when it may go where it likes.</returns>
    public virtual Vector3? FindPlace(PlayerController own) => null;

    /// <summary>Where it goes from a fight that can't be won yet, with the gun on the enemy.</summary>
    /// <returns>Null when it stays and fights.</returns>
    public virtual Vector3? FindShelter(PlayerController own) => null;

    /// <summary>What it looks at before all else, if it sees no enemy: what its hands work on, for example.</summary>
    public virtual Vector3? FindFocus(PlayerController own, bool knowsOfEnemy) => null;

    /// <summary>What there is to watch from where it waits: a place on the ground. Asked every few seconds.</summary>
    /// <returns>Null when it may look where it likes.</returns>
    public virtual Vector3? FindView(PlayerController own) => null;

    /// <summary>The last word on what the bot does in a frame: holds fire to plant, for example, and stands still for it.</summary>
    /// <param name="enemy">Whom the bot fights, if anybody.</param>
    public virtual void Act(PlayerController own, PlayerController? enemy, ref PlayerInput input)
    {
    }
}
