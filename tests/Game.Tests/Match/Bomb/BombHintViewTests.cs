/*
 * Follows one planting and the start of one defusing on three clients, and checks at each stage
 * which hint a player's own screen shows, if any. The stages build on each other: the defenders
 * have nothing to read until the carrier has planted. Expect updates the hint of one client and
 * compares it with the term as that client would read it.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match.Bomb;

public sealed class BombHintViewTests
{
    [Fact]
    public void Whoever_can_plant_or_defuse_reads_how_and_nobody_else_does()
    {
        using var room = new BombRoom(3);
        PlayerController carrier = room.Join(0, Team.Tr), sapper = room.Join(1, Team.Ct), mate = room.Join(2, Team.Ct);
        BombHintView[] hints = [AddHint(0), AddHint(1), AddHint(2)];
        room.GiveBomb(0, carrier);
        room.Players.Place(carrier, new Vector3(10, 0, 0), 0);
        // Carrying the bomb is not enough; ten units from the site there is no hint.
        Expect(carrier, 0, null);
        room.Players.Place(carrier, BombRoom.Site, 0);
        Expect(carrier, 0, static () => LocalizedTerms.Defuse.HoldToPlant);
        // On the site with the knife in hand, the hint must ask for the bomb first.
        room.Players.Play(carrier, 1, new PlayerInput { SelectSlot = WeaponIds.KnifeSlot });
        Expect(carrier, 0, static () => LocalizedTerms.Defuse.TakeBomb);
        room.Players.Play(carrier, 1.5, new PlayerInput { SelectSlot = WeaponIds.BombSlot });
        room.Players.Play(carrier, 0.5, new PlayerInput { Fire = true });
        Expect(carrier, 0, null);   // the progress says it now

        room.Players.Play(carrier, 3.5, new PlayerInput { Fire = true });
        room.Await(static bomb => bomb.IsPlanted, clients: [0, 1, 2]);
        Expect(carrier, 0, null);
        room.Players.Place(sapper, new Vector3(10, 0, 0), 0);
        Expect(sapper, 1, null);
        room.Players.Place(sapper, BombRoom.Site + new Vector3(0.8f, 0, 0), 0);
        Expect(sapper, 1, static () => LocalizedTerms.Defuse.HoldToDefuse);
        room.Players.Place(mate, BombRoom.Site - new Vector3(0.8f, 0, 0), 0);
        Expect(mate, 2, static () => LocalizedTerms.Defuse.HoldToDefuse);
        // Half a second with the key makes this player the sapper, which takes the hint from the
        // teammate as well.
        room.Players.Play(sapper, 0.5, new PlayerInput { Use = true });
        Expect(sapper, 1, null);
        Expect(mate, 2, null);   // they read who defuses, and could do nothing with the key

        BombHintView AddHint(int client) => room.Players.In(client, static () => BombHintView.Add(new SceneObject("Canvas").With(new Canvas())));

        // A null text means that the hint must be hidden. Terms come as functions because they
        // have to be read inside the client's world, which holds the language.
        void Expect(PlayerController player, int client, Func<string>? text) => Assert.Equal(text == null ? null : room.Players.In(client, text), room.Players.In(client, () =>
        {
            hints[client].UpdateView(player);
            return hints[client].IsVisible ? hints[client].Owner.GetAllBelow<Text>().Last().Value : null;
        }));
    }
}
