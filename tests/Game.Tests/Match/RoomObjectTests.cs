/*
 * Checks the life of networked scene objects: creation, kept calls, return to the pool and failed
 * starts. Enter brings a client into the room with a pool of its own and waits for the shared
 * Counter. Add then sends a call through the relay, and Sum and Has read one client's state. Calls
 * arrive later, so tests run the worlds until the expected state is there. Client 0 has to enter
 * first, because it creates the room.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>Scene objects that a whole room shares, over lines with delay and loss.</summary>
public sealed class RoomObjectTests : IDisposable
{
    readonly RelayWorlds worlds = new(3);

    public void Dispose() => worlds.Dispose();

    [Fact]
    public void Everybody_has_the_rooms_object_and_counts_the_same_calls()
    {
        Enter(0);
        Enter(1);
        worlds.RunUntil(() => Has<Counter>(0) && Has<Counter>(1), 5);
        Add(0, 2);
        Add(1, 3);
        worlds.RunUntil(() => Sum(0) == 5 && Sum(1) == 5, 5);
        // Equal sums would also come from calls in different orders; the lists must match entry by
        // entry.
        Assert.Equal(worlds.In(0, () => Counter.Instance.Order), worlds.In(1, () => Counter.Instance.Order));
        Assert.Equal(7, worlds.In(1, () => Counter.Instance.GivenNumber));

        // The third comes later, after the master has gone, and misses nothing.
        worlds.Await(0, () => RelayTasks.LeaveRoom());
        Assert.False(Has<Counter>(0));
        Enter(2);
        // The kept calls 2 and 3 are played to the newcomer, although the client that sent the 2
        // has left.
        worlds.RunUntil(() => Has<Counter>(2) && Sum(2) == 5, 5);
        Add(2, 4);
        worlds.RunUntil(() => Sum(1) == 9 && Sum(2) == 9, 5);
    }

    [Fact]
    public void A_player_who_comes_back_gets_fresh_objects_from_the_pool()
    {
        Enter(0);
        Enter(1);
        worlds.RunUntil(() => Has<Counter>(1), 5);
        RelayObject own = worlds.In(1, () => RelayNetwork.Client.Instantiate(nameof(Marker), Vector3.Zero, Quaternion.Identity))!;
        // Holds on to the instance itself, to see later whether the pool hands out the same one.
        var marker = ((SceneObject)own.Instance!).Require<Marker>();
        Add(1, 1);
        worlds.RunUntil(() => Sum(0) == 1, 5);

        worlds.Await(1, RelayTasks.Disconnect);
        // Sent while client 1 is away, so it can learn of this call only after coming back.
        Add(0, 1);
        worlds.Await(1, () => RelayTasks.ReconnectAndRejoin(true));
        // The kept calls 1 and 1 make 2. A list that was not cleared on the way to the pool would
        // still hold the first 1 and make 3.
        worlds.RunUntil(() => Sum(1) == 2, 5);
        // Once for the first Instantiate and once after the return, both counted on the same
        // instance.
        Assert.Equal(2, marker.TimesOut);
        Assert.True(marker.NetView.IsMine);
        Assert.Equal(own.ViewId, marker.NetView.ViewId);
        // The room's Counter and the Marker: coming back has doubled neither.
        Assert.Equal(2, worlds.Client(0).AllObjects.Count);
    }

    [Fact]
    public void No_player_takes_the_rooms_object_from_the_others()
    {
        Enter(0);
        Enter(1);
        // A second Counter, owned by a player, while the single instance already belongs to the
        // room.
        RelayObject own = worlds.In(1, () => RelayNetwork.Client.Instantiate(nameof(Counter), Vector3.Zero, Quaternion.Identity))!;
        worlds.Run(0.5);
        worlds.In(1, () => RelayNetwork.Client.Destroy(own));
        worlds.Run(0.5);
        // Destroying the player's object must leave the room's one in place, or these calls would
        // find nobody to count them.
        Add(0, 2);
        worlds.RunUntil(() => Sum(0) == 2 && Sum(1) == 2, 5);
        Assert.Equal(2, worlds.Log.TakeErrors("has no room for"));
    }

    [Fact]
    public void An_object_that_can_not_start_is_made_once_and_taken_back()
    {
        Enter(0);
        using (worlds[0].Enter())
            RelayNetwork.Pool!.RegisterSingle<Broken>();
        var error = Assert.ThrowsAny<Exception>(() => worlds.Await(0, () => Wait(Broken.Create())));
        // The cause may lie in an inner exception, so the text is searched in the whole output.
        Assert.Contains("Broken could not start: no luck", error.ToString(), StringComparison.Ordinal);
        Assert.Equal(2, worlds.Log.TakeErrors("no luck"));   // the start and the routine
        // The Counter from Enter remains; the object that failed is taken out of the room.
        worlds.RunUntil(() => worlds.Client(0).AllObjects.Count == 1, 5);
    }

    [Fact]
    public void A_call_that_fails_is_logged_and_the_next_one_counts()
    {
        Enter(0);
        Add(0, 0);
        Add(0, 2);
        worlds.RunUntil(() => Sum(0) == 2, 5);
        worlds.Run(0.1);
        Assert.Equal(1, worlds.Log.TakeErrors("nothing to add"));
    }

    /// <summary>States end only when all hits before a question have counted. What comes back from a question before the last reset proves less.</summary>
    [Fact]
    public void Only_the_answer_to_the_last_question_ends_a_state()
    {
        Enter(0);
        using (worlds[0].Enter())
            RelayNetwork.Pool!.RegisterSingle<GameRpcHelper>();
        worlds.Await(0, () => Wait(GameRpcHelper.Create()));
        Assert.False(Poll());
        using (worlds[0].Enter())
            GameRpcHelper.Instance.ResetServerCallback();
        worlds.Run(0.5);
        // The answer to the first question has had time to arrive, but the reset came in between.
        // This poll has to ask anew, and the next one gets that answer.
        Assert.False(Poll());
        worlds.Run(0.5);
        Assert.True(Poll());

        bool Poll() => worlds.In(0, static () => GameRpcHelper.Instance.PollServerCallback());
    }

    /// <summary>
    /// The 7 travels with the object as its data and arrives as GivenNumber.
    /// </summary>
    static Task WaitForCounter() => Wait(Counter.Create([7]));

    static async Task Wait(IEnumerator<Wait> steps) => await CoroutineAwaiter.AwaitRoutine(steps);

    /// <summary>
    /// The pool is set before the room is entered, because the objects already in the room arrive
    /// with joining and are made from it. Each client asks for the Counter, but the room ends up
    /// with one.
    /// </summary>
    void Enter(int index)
    {
        worlds.Await(index, () => RelayTasks.Connect("relay", 5055, "", "1"));
        worlds.In(index, () =>
        {
            var pool = new NetworkObjectPool();
            pool.RegisterSingle<Counter>();
            pool.RegisterPooled<Marker>(null, 1);
            return RelayNetwork.Pool = pool;
        });
        worlds.Await(index, async () =>
        {
            if (index == 0)
                await RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null);
            else
                await RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true);
            await WaitForCounter();
        });
    }

    bool Has<T>(int index)
        where T : SceneRelayBehavior<T> => worlds.In(index, () => SceneRelayBehavior<T>.Exists);

    int Sum(int index) => worlds.In(index, () => Counter.Instance.Order.Sum());

    /// <summary>
    /// InRoom keeps the call for those who join or come back later; they would otherwise start from
    /// an empty list.
    /// </summary>
    void Add(int index, int number) => worlds.In(index, () => Counter.Instance.NetView.Call(nameof(Counter.AddViaServer), CallKeeping.InRoom, number));

    sealed class Counter : SceneRelayBehavior<Counter>
    {
        public List<int> Order { get; } = [];

        public int GivenNumber { get; private set; }

        /// <summary>
        /// Needs at least one value in the data, and an int; without it the start of the object
        /// fails.
        /// </summary>
        public override void PostInitialize(object?[]? data) => GivenNumber = (int)data![0]!;

        public override void OnReturnToPool()
        {
            base.OnReturnToPool();
            // The instance is used again, so its numbers must go before the kept calls are played
            // to it.
            Order.Clear();
        }

        /// <summary>
        /// The exception comes before Add is called, so a zero leaves the list untouched.
        /// </summary>
        [RelayCall]
        public void AddViaServer(int number) => Order.Add(number != 0 ? number : throw new InvalidOperationException("nothing to add"));
    }

    sealed class Broken : SceneRelayBehavior<Broken>
    {
        public override void PostInitialize(object?[]? data) => throw new InvalidOperationException("no luck");
    }

    sealed class Marker : RelayBehavior, IPooledObject
    {
        public int TimesOut { get; private set; }

        public void OnPoolCreate()
        {
        }

        /// <summary>
        /// Runs when the pool hands the object out, so the count tells how often it was used.
        /// </summary>
        public void Initialize() => TimesOut++;

        public void OnReturnToPool()
        {
        }
    }
}
