using System.Diagnostics;
using System.Numerics;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Relay;
using Quorvane.Zandrove.App.Bench.Relay;

namespace Quorvane.Zandrove.App.Simulations.Attack.Relay;

/// <summary>
/// Ten players in one room who send what a match sends. Each call must come back to all of them, once and in order; how long the slowest took
/// is what an attack is judged by.
/// </summary>
sealed class HonestPlayers : IDisposable
{
    public const string RoomName = "match";
    public const int Count = 10;

    /// <summary>There is room for some of the attackers.</summary>
    const byte Places = 14;

    const double SecondsBetweenCalls = 0.2;
    const double SecondsBetweenWrites = 2;
    const int StateBytes = 250;

    /// <summary>A picture, as players have one in their tables.</summary>
    const int PictureBytes = 8000;

    static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(5);

    readonly Player[] players;
    readonly Thread worker;
    volatile bool isStopping;
    volatile bool isCalling;
    double worstSeconds;

    /// <param name="portOf">Where each player finds the relay.</param>
    /// <param name="ticketOf">The ticket of a user id.</param>
    public HonestPlayers(Func<int, int> portOf, Func<string, string> ticketOf)
    {
        players = [.. Enumerable.Range(0, Count).Select(number => new Player(this, number, portOf(number), ticketOf($"honest{number}")))];
        worker = new Thread(Work) { IsBackground = true, Name = "honest players" };
        worker.Start();
    }

    public bool AreReady => Array.TrueForAll(players, p => p.IsReady);

    /// <summary>From a call to each of its ten callbacks, since they began to play.</summary>
    public LatencyRecord Latency { get; } = new();

    /// <summary>How often others came into the room, since they began to play.</summary>
    public int Visits { get; private set; }

    /// <summary>What should not have happened, or none.</summary>
    public string? Problem { get; private set; }

    /// <summary>Lets them play for a while.</summary>
    /// <returns>Seconds that the slowest call took, from the caller to the last of the ten.</returns>
    public async Task<double> PlayAsync(TimeSpan length)
    {
        worstSeconds = 0;
        Latency.Clear();
        Visits = 0;
        isCalling = true;
        for (long start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < length && Problem == null;)
            await Task.Delay(100);
        isCalling = false;

        long ended = Stopwatch.GetTimestamp();
        while (Problem == null && !Array.TrueForAll(players, HasHeardAll))
        {
            if (Stopwatch.GetElapsedTime(ended).TotalSeconds > 10)
                Problem = "calls of honest players did not arrive within 10 s";
            await Task.Delay(50);
        }

        return worstSeconds;
    }

    public void Dispose()
    {
        isStopping = true;
        worker.Join();
        foreach (var player in players)
            player.Client.Dispose();
    }

    bool HasHeardAll(Player player) => players.All(sender => player.Heard[sender.Number] == sender.Sent);

    void Work()
    {
        while (!isStopping)
        {
            long began = Stopwatch.GetTimestamp();
            foreach (var player in players)
                player.Step();
            var left = Frame - Stopwatch.GetElapsedTime(began);
            if (left > TimeSpan.Zero)
                Thread.Sleep(left);
        }
    }

    sealed class Player : IObjectHost
    {
        readonly HonestPlayers all;
        readonly byte[] state = new byte[StateBytes];
        RelayObject? soldier;
        long calledAt;
        long wroteAt;

        public Player(HonestPlayers all, int number, int port, string ticket)
        {
            this.all = all;
            Number = number;
            Client = new RelayClient(new UdpTransport(TimeProvider.System), TimeProvider.System, NullLogger.Instance)
            {
                UserId = $"honest{number}",
                PlayerName = $"Honest {number}",
                Ticket = ticket,
                Objects = this,
            };
            Client.Callback = OnCallback;
            Client.Connect("127.0.0.1", port, "", "1");
        }

        public int Number { get; }

        public RelayClient Client { get; }

        public int Sent { get; private set; }

        /// <summary>The newest call of each player.</summary>
        public int[] Heard { get; } = new int[Count];

        public bool IsReady => Client.AllObjects.Count >= Count;

        public void Step()
        {
            Client.Receive();
            if (soldier != null && all.isCalling)
                Play(soldier);
            Client.Send();
        }

        object? IObjectHost.Take(RelayObject created) => this;

        void IObjectHost.Return(RelayObject destroyed)
        {
        }

        bool IObjectHost.Call(string method, object?[] arguments, MessageInfo info)
        {
            // Anybody may call anything; only the soldier's own player is heard.
            bool isHit = method == "Hit" && info.SenderActorNumber == info.Object.OwnerActorNumber;
            if (!isHit || arguments is not [int sender and >= 0 and < Count, int number, double sentAt] || info.Sender?.NickName != $"Honest {sender}")
                return false;
            if (number != Heard[sender] + 1)
                all.Problem ??= $"player {Number} got call {number} of player {sender} after {Heard[sender]}";
            Heard[sender] = number;
            all.Latency.Add((long)sentAt);
            all.worstSeconds = Math.Max(all.worstSeconds, Stopwatch.GetElapsedTime((long)sentAt).TotalSeconds);
            return true;
        }

        bool IObjectHost.WriteStream(RelayObject owned, out ReadOnlySpan<byte> update)
        {
            update = state;
            return true;
        }

        void IObjectHost.ReadStream(RelayObject changed, ReadOnlySpan<byte> update, double time)
        {
        }

        void Play(RelayObject own)
        {
            if (Stopwatch.GetElapsedTime(calledAt).TotalSeconds > SecondsBetweenCalls)
            {
                calledAt = Stopwatch.GetTimestamp();
                if (Client.Call(own, "Hit", CallKeeping.None, Number, Sent + 1, (double)calledAt))
                    Sent++;
            }

            if (Stopwatch.GetElapsedTime(wroteAt).TotalSeconds > SecondsBetweenWrites)
            {
                wroteAt = Stopwatch.GetTimestamp();
                Client.LocalPlayer.SetCustomProperties(new PropertyTable { ["kills"] = Sent });
            }
        }

        void OnCallback(RelayCallback kind, object?[]? values)
        {
            switch (kind)
            {
                case RelayCallback.ConnectedToMaster:
                    Client.LocalPlayer.SetCustomProperties(new PropertyTable { ["picture"] = new byte[PictureBytes] });
                    Client.JoinOrCreateRoom(RoomName, new RoomOptions { PublishUserId = true, MaxPlayers = Places }, TypedLobby.Default);
                    break;
                case RelayCallback.JoinedRoom:
                    soldier = Client.Instantiate("soldier", Vector3.Zero, Quaternion.Identity);
                    soldier!.StreamEnabled = true;
                    break;
                case RelayCallback.PlayerEntered when Number == 0:
                    all.Visits++;
                    break;
                case RelayCallback.ConnectionLost or RelayCallback.ConnectFailed or RelayCallback.JoinRoomFailed:
                    all.Problem ??= $"player {Number} lost the line: {kind}, {values?[0]}";
                    break;
            }
        }
    }
}
