/*
 * Runs the state machine on two clients in one room, with two tiny states in place of a real
 * match. Each client's Player component builds a machine in Start and writes down what the machine
 * reports; the tests compare that story. Begin must be called for client 0 first, since it creates
 * the room that client 1 joins. Faults come from a state that throws in a chosen step, or from
 * room properties that a test sets by hand.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

/// <summary>What simulated matches can't show: states that fail, and rooms that are in a state that nobody has.</summary>
public sealed class GameStateMachineTests : IDisposable
{
    readonly RelayWorlds worlds = new(2);

    public void Dispose() => worlds.Dispose();

    [Theory]
    [InlineData(nameof(IGameState.GetEnterProperties))]
    [InlineData(nameof(IGameState.Enter))]
    [InlineData(nameof(IGameState.Tick))]
    [InlineData(nameof(IGameState.Exit))]
    [InlineData(nameof(IGameState.GetExitProperties))]
    public void A_state_that_fails_stops_nobodys_match(string failing)
    {
        Begin(0, failing);
        Begin(1, failing);
        worlds.RunUntil(() => StoryOf(0).EndsWith("end", StringComparison.Ordinal) && StoryOf(1).EndsWith("end", StringComparison.Ordinal), 10);
        // 11 is the warm-up and 30 the running state. The story is the same as without a failure:
        // the failing state is still reported as entered, and the next one follows.
        Assert.Equal("11 started 30 end", StoryOf(0));
        Assert.Equal("11 started 30 end", StoryOf(1));
        Assert.True(worlds.Log.TakeErrors("on purpose") > 0);
    }

    [Fact]
    public void A_room_in_an_unknown_state_changes_nothing_and_is_reported_once()
    {
        Begin(0);
        Begin(1);
        // Client 1 has to be inside the first state, so that the change meets a machine that is
        // already running.
        worlds.RunUntil(() => StoryOf(1).Contains("started", StringComparison.Ordinal), 10);
        var changes = new PropertyTable();
        // No state with the id 99 was added to either machine.
        changes.SetStateId(99);
        worlds.In(0, () => RelayNetwork.Client.Room!.SetCustomProperties(changes));
        worlds.RunUntil(() => StoryOf(1).EndsWith("end", StringComparison.Ordinal), 10);
        Assert.Equal("11 started 30 end", StoryOf(1));
        // Both clients write to the same log and each may report it once, hence one or two.
        Assert.InRange(worlds.Log.TakeErrors("state 99"), 1, 2);
    }

    /// <summary>Whoever leads the match goes on alone until they notice that their line is lost. The others have begun the same state later.</summary>
    [Fact]
    public void A_state_that_the_room_has_begun_anew_is_entered_anew()
    {
        Begin(0);
        Begin(1);
        worlds.RunUntil(() => StoryOf(1).Contains("started", StringComparison.Ordinal), 10);
        // The id stays the same and only the start time is new. That alone must make client 1
        // enter the state again, which gives the second 11 in its story.
        worlds.In(0, static () =>
        {
            var changes = new PropertyTable();
            changes.SetStateId(GameStateId.WarmUp);
            changes.SetStateStartTime(RelayNetwork.Client.ServerTime);
            return RelayNetwork.Client.Room!.SetCustomProperties(changes);
        });
        worlds.RunUntil(() => StoryOf(1).EndsWith("end", StringComparison.Ordinal), 10);
        Assert.Equal("11 started 11 30 end", StoryOf(1));
    }

    void Begin(int client, string? failing = null)
    {
        worlds.Await(client, () => RelayTasks.Connect("relay", 5055, "", "1"));
        worlds.Await(client, () => client == 0
            ? RelayTasks.CreateRoom("room", new RoomOptions(), TypedLobby.Default, null)
            : RelayTasks.JoinRoom("room", null, isMessageQueueRunning: true));
        // Added only when the client is in the room, because Start sets the machine going at once.
        worlds.In(client, () => new SceneObject("Match").Add(new Player { Failing = failing }));
    }

    string StoryOf(int client) => worlds.In(client, () => string.Join(' ', World.Current.FindComponents<Player>().Single().Story));

    /// <summary>Runs two states, of which the first may fail in one of its steps.</summary>
    sealed class Player : RelayComponent, IGameStateListener
    {
        GameStateMachine machine = null!;

        /// <summary>
        /// Has to be set on creation, as Start passes it on to the first state. Null lets all steps
        /// succeed.
        /// </summary>
        public string? Failing { get; init; }

        public List<string> Story { get; } = [];

        public override void Start()
        {
            // Warm-up leads to running, running to finished. No state is added for the last, so
            // reaching it ends the story.
            GameStateTransitions transitions = GameStateTransitions.Create(GameStateId.WarmUp, static () => GameStateId.Running)
                .Add(GameStateId.Running, GameStateId.Finished);
            machine = new GameStateMachine(transitions, this);
            machine.AddState(new ShortState(GameStateId.WarmUp, Failing));
            machine.AddState(new ShortState(GameStateId.Running, null));
            StartRoutine(machine.Run());
        }

        public void OnStateMachineStarted() => Story.Add("started");

        public void OnStateEntered(IGameState state) => Story.Add($"{state.Id}");

        public void OnStateMachineFinished() => Story.Add("end");
    }

    /// <summary>
    /// Has no condition of its own for ending; that is left to the base class, which gets the 0.5.
    /// Each overridden step first gives Fail the chance to throw.
    /// </summary>
    sealed class ShortState(byte id, string? failing) : GameState(0.5)
    {
        public override byte Id => id;

        public override void Initialize(GameController game)
        {
        }

        public override PropertyTable GetEnterProperties()
        {
            Fail(nameof(GetEnterProperties));
            return base.GetEnterProperties();
        }

        public override void Enter() => Fail(nameof(Enter));

        public override void Tick() => Fail(nameof(Tick));

        public override void Exit() => Fail(nameof(Exit));

        public override PropertyTable GetExitProperties()
        {
            Fail(nameof(GetExitProperties));
            return [];
        }

        /// <summary>
        /// Throws only in the step whose name was chosen. The names come from nameof on both sides,
        /// so they stay equal when a method is renamed.
        /// </summary>
        void Fail(string step)
        {
            if (step == failing)
                throw new InvalidOperationException("on purpose");
        }
    }
}
