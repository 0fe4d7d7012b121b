/*
 * Takes what the game reports about rooms and matches: where the player is, whether they are away,
 * what they did, what they earned and what they say. HandleMatches registers one handler per
 * message, and most of them pass the work to Matches. The small helpers below shape answers and
 * read keys for the class's other handlers, too. A RefusedException thrown in a handler becomes
 * the error number in WebClient's answer.
 */
using System.Globalization;
using Quorvane.Vorn;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

public sealed partial class WebServices
{
    const string PlayerCounts = "player";
    const string GunCounts = "weapons";

    void HandleMatches()
    {
        Matches matches = services.Matches;
        door.Handle(FoxieTypes.RoomNotice, (client, notice) =>
        {
            // An empty room text means that the player is in no room; LogIn makes the same call to
            // start afresh.
            if (notice.Text("room") is not { Length: > 0 } place)
                return Done(matches.Enter(client.PlayerId, "", null));
            var (region, name) = RoomOf(place);

            // Whoever is in a room reads its chat.
            if (!services.IsInRoom(client.PlayerId, name, notice.FindText("word")))
                throw new RefusedException(Refusal.Invalid);
            return Done(matches.Enter(client.PlayerId, region, name));
        });

        door.Handle(FoxieTypes.AwayNotice, (client, notice) => Done(services.Players.SetStatus(
            client.PlayerId, notice.Flag("away") ? OnlineStatus.StateAway : OnlineStatus.StateOnline)));

        // Both ask whether somebody may be in a room: the player on entering, and the room's master about each newcomer.
        door.Handle(FoxieTypes.CheckRoom, (client, _) => Answer("leave", services.Accounts.IsBanned(client.PlayerId)));
        door.Handle(FoxieTypes.CheckRemoval, (_, request) => Answer("remove", services.Accounts.IsBanned(request.Text("userId"))));

        // A report with player [2, 5] and weapons {"12": [30, 9, 3, 1]} gives 2 assists, 5 deaths
        // and four counts for gun 12. The whole table is read before KeepStatistics is called, so
        // one bad gun key means that nothing of the report is kept.
        door.Handle(FoxieTypes.PlayerStats, (client, report) =>
        {
            int[] player = report.Numbers(PlayerCounts, 2);
            FoxieMessage guns = report.FindTable(GunCounts) ?? throw new RefusedException(Refusal.Invalid);
            return Done(matches.KeepStatistics(client.PlayerId, assists: player[0], deaths: player[1], guns.Keys.ToDictionary(ReadGun, gun =>
            {
                // After "new" the name means the type, elsewhere in this class the key of the
                // table.
                int[] counts = guns.Numbers(gun, 4);
                return new GunCounts(counts[0], counts[1], counts[2], counts[3]);
            })));
        });
        door.Handle(FoxieTypes.MatchExperience, async (client, report) =>
            new FoxieMessage { ["experience"] = await matches.AddExperience(client.PlayerId, report.Number("experience")) });
        door.Handle(FoxieTypes.MatchReward, async (client, _) =>
        {
            var answer = new FoxieMessage();
            // No gains still give an answer, only an empty one. Of several items just the first is
            // told.
            if (await matches.GiveReward(client.PlayerId) is not { } gains)
                return answer;
            if (gains.Items is [var item, ..])
                answer["item"] = Records.Of(item);
            if (gains.Amounts.TryGetValue(CurrencyType.Coins, out int coins))
                answer["coins"] = coins;
            return answer;
        });
        door.Handle(FoxieTypes.MatchChat, (client, message) => Done(matches.Say(client.PlayerId, message.Text("text"), message.Number("team"))));
    }

    static (string Region, string Name) RoomOf(string text) => RoomText.Read(text) ?? throw new RefusedException(Refusal.Invalid);

    /// <summary>
    /// Digits only: a sign, a space or a number beyond int is refused.
    /// </summary>
    static int ReadGun(string key) => int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out int gun) ? gun : throw new RefusedException(Refusal.Invalid);

    static Task<FoxieMessage?> Answer(string key, bool isSo) => Task.FromResult<FoxieMessage?>(new FoxieMessage { [key] = isSo ? 1 : 0 });

    /// <summary>The answer has nothing to say but that it was done.</summary>
    static async Task<FoxieMessage?> Done(Task change)
    {
        // Awaited so that a refusal inside the change reaches the one who answers. WebClient turns
        // the null into an empty answer.
        await change;
        return null;
    }
}
