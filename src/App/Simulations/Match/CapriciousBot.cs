using Quorvane.Engine;
using Quorvane.Zandrove.Bots;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>A bot that between its fights does now and then what people rarely do, so that simulated matches try it.</summary>
sealed class CapriciousBot(MatchBot bot, WorldRandom whims) : IInputSimulator
{
    public PlayerInput ReadSimulatedInput()
    {
        PlayerInput input = bot.ReadSimulatedInput();
        if (bot.Enemy != null)
            return input;
        float seconds = World.Current.Clock.FrameTime;
        input.Jump |= whims.Chance(seconds / 8);
        if (GameController.Instance is { BuyingAllowed: false })
            input.Drop |= whims.Chance(seconds / 30);   // a gun that goes in the frame in which it was bought would look like lost money
        if (whims.Chance(seconds / 8))
            input.SelectSlot = whims.Range(WeaponIds.PrimarySlot, WeaponIds.KnifeSlot + 1);
        return input;
    }
}
