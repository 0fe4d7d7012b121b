/*
 * Runs the backend's account and match rules inside this process and gives each simulated player a
 * line to them that behaves like a socket. The constructor logs the players in and keeps their ids
 * by player number. Open then hands out a Line, whose Send unscrambles what the game says, lets
 * Answer apply it to the rules and queues the reply in a channel that Receive reads. Replies wait
 * WayBack on the current world's clock first. The lines share the areCut flags and look at them
 * whenever they are used, which is how SetCut also breaks a line that is already open.
 */
using System.Text;
using System.Threading.Channels;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Backend;
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.App.Simulations.Match;

/// <summary>
/// The rules of the services for the players of a simulated match, over lines within this process: with the match's own time, and as often the
/// same as the match.
/// </summary>
sealed class SimulatedServices : IDisposable
{
    static readonly TimeSpan WayBack = TimeSpan.FromSeconds(0.1);

    readonly string folder = Directory.CreateTempSubdirectory("services").FullName;
    readonly OnlineServices rules;
    readonly string[] ids;
    /// <summary>
    /// Nothing tells a line that its flag has changed: it finds out at the next look at IsOpen or
    /// the next Connect.
    /// </summary>
    readonly bool[] areCut;

    /// <param name="secondsAtLeast">A shorter match brings nothing.</param>
    public SimulatedServices(TimeProvider time, int players, int secondsAtLeast)
    {
        SeedData seeds = SeedData.Load();
        seeds = seeds with { Matches = seeds.Matches with { SecondsAtLeast = secondsAtLeast } };
        rules = new OnlineServices(new OnlineServicesOptions { DataFolder = folder, HasNoLimitOfAccounts = true, Time = time, Seeds = seeds }, NullLogger.Instance);
        rules.Players.AddDoor(static _ => true);
        areCut = new bool[players];
        // The logins run one after the other, so ids[3] is the account of "player3".
        ids = [.. Enumerable.Range(0, players).Select(i => Wait(() => rules.LogIns.LogIn($"player{i}", "a long password", "here", makesAccount: true)))];
    }

    public long ExperienceOf(int player) => rules.Matches.CountersOf(ids[player])["experience"];

    /// <summary>What was on its way is lost, and no new line opens until it is mended.</summary>
    public void SetCut(int player, bool isCut) => areCut[player] = isCut;

    public IServicesSocket Open(int player) => new Line(this, player);

    public void Dispose()
    {
        // The rules keep their data in the folder, so they have to be closed before it is deleted.
        rules.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Turns one request into its reply without type and request number, which Send adds. Types
    /// without a case get an empty reply, and a refusal by the rules becomes an error code in the
    /// reply instead of an exception that would break the line.
    /// </summary>
    FoxieMessage Answer(string id, FoxieMessage request)
    {
        try
        {
            switch (request.Type)
            {
                case FoxieTypes.RoomNotice:
                    // A missing or unreadable room counts as being in none: region "" and no room,
                    // the same values that Welcome passes.
                    var (region, room) = RoomText.Read(request.FindText("room") ?? "") ?? ("", null!);
                    Wait(() => Done(rules.Matches.Enter(id, region, room)));
                    return [];
                case FoxieTypes.MatchExperience:
                    return new FoxieMessage { ["experience"] = Wait(() => rules.Matches.AddExperience(id, request.FindNumber("experience") ?? 0)) };
                case FoxieTypes.MatchReward:
                    Gains? gains = Wait(() => rules.Matches.GiveReward(id));
                    return new FoxieMessage { ["coins"] = gains?.Amounts.GetValueOrDefault(CurrencyType.Coins) ?? 0 };
                default:
                    return [];
            }
        }
        catch (RefusedException refusal)
        {
            return new FoxieMessage { [FoxieMessage.ErrorKey] = (int)refusal.Reason };
        }
    }

    async Task Welcome(string id)
    {
        await rules.Players.CheckPresence(id, new GameVersion("zandrove", "1.0"));
        await rules.Matches.Enter(id, "", null);
    }

    /// <summary>
    /// Gives a task without a result a value, so that it fits Wait.
    /// </summary>
    static async Task<bool> Done(Task change)
    {
        await change;
        return true;
    }

    /// <summary>Apart from the world's own thread, which stands still meanwhile.</summary>
    static T Wait<T>(Func<Task<T>> work) => Task.Run(work).GetAwaiter().GetResult();

    sealed class Line(SimulatedServices services, int player) : IServicesSocket
    {
        /// <summary>
        /// Holds scrambled frames for the game; a null among them means that the line has ended.
        /// </summary>
        readonly Channel<string?> incoming = Channel.CreateUnbounded<string?>();
        readonly string id = services.ids[player];
        /// <summary>
        /// Stays null until the first message has brought the token, and so also tells Send which
        /// message is the first.
        /// </summary>
        ScramblingKey? key;
        bool isOpen;

        public bool IsOpen
        {
            get
            {
                // A cut takes effect here. End clears isOpen, so further looks do not queue
                // another null.
                if (isOpen && services.areCut[player])
                    End();
                return isOpen;
            }
        }

        public DateTimeOffset? ServerTime => null;

        public Task Connect(CancellationToken cancellation)
        {
            isOpen = !services.areCut[player];
            return isOpen ? Task.CompletedTask : throw new IOException("Nobody answers.");
        }

        public Task Send(string text, CancellationToken cancellation)
        {
            if (!IsOpen)
                throw new IOException("The line is lost.");
            if (key == null)
            {
                // The first message is plain JSON with the token that the key is made from; all
                // later ones, both ways, are scrambled with that key. The player is welcomed
                // before the profile is built.
                key = new ScramblingKey(FoxieMessage.FromJson(Encoding.ASCII.GetBytes(text))!.FindText("token")!, World.Current.Clock);
                Wait(() => Done(services.Welcome(id)));
                Push(Profile()).Forget();
                return Task.CompletedTask;
            }

            foreach (FoxieMessage request in Fudge.GetFromGame(text, key)!.FindList(FoxieTypes.BatchKey)!.Cast<FoxieMessage>())
            {
                FoxieMessage answer = services.Answer(id, request);
                // The profile is built after Answer has added the experience, so it reads the
                // counter as it is after the change.
                if (request.Type == FoxieTypes.MatchExperience)
                    Push(Profile()).Forget();
                // Without a request number the game waits for no reply: the request has taken
                // effect, but its answer is dropped.
                if (request.RequestId is not { } number)
                    continue;
                answer[FoxieMessage.TypeKey] = request.Type;
                answer[FoxieMessage.RequestIdKey] = number;
                Push(answer).Forget();
            }

            return Task.CompletedTask;
        }

        public async Task<string?> Receive(CancellationToken cancellation) => await incoming.Reader.ReadAsync(cancellation);

        public Task Close()
        {
            End();
            return Task.CompletedTask;
        }

        public Task<byte[]?> LoadPicture(string id, CancellationToken cancellation) => Task.FromResult<byte[]?>(null);

        public void Dispose() => isOpen = false;

        FoxieMessage Profile() => new(FoxieTypes.Profile)
        {
            [ProfileKeys.Id] = id, [ProfileKeys.Name] = $"Player {player}", [ProfileKeys.Experience] = services.ExperienceOf(player),
        };

        async Task Push(FoxieMessage message)
        {
            // The line is looked at again after the delay, so a reply that was under way when the
            // cut came is lost.
            await Task.Delay(WayBack, World.Current.Clock);
            if (IsOpen)
                incoming.Writer.TryWrite(Fudge.FrameStart + Fudge.ScrambleForGame(message.ToJson(), key!) + Fudge.FrameEnd);
        }

        void End()
        {
            isOpen = false;
            incoming.Writer.TryWrite(null);
        }
    }
}
