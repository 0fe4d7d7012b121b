/*
 * Tests the lifetime of shared components and the delivery of relay callbacks. LazySingleton
 * creates its object at the first read of Instance, while Singleton wants an explicit Create
 * before that. Both are bound to their object and the current TestWorld, so destroying the object
 * allows a new one. The nested classes each provoke one case in OnCreated or count the callbacks
 * they receive.
 */
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Relay;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class SharedObjectTests
{
    [Fact]
    public void A_lazy_singleton_lives_as_long_as_its_object_and_comes_again()
    {
        using var test = new TestWorld();
        Lazy first = Lazy.Instance;
        Assert.Same(first, Lazy.Instance);
        Assert.Equal("Lazy", first.Owner.Name);

        // Another one that goes takes nothing with it.
        test.World.DestroyNow(new SceneObject("other").Add(new Lazy()).Owner);
        Assert.Same(first, Lazy.Instance);

        test.World.Destroy(first.Owner);
        // Reading right after Destroy, without a step in between, must already give a new
        // instance.
        Assert.NotSame(first, Lazy.Instance);

        using var elsewhere = new TestWorld();
        // A new world starts without the instance that was just made in the first one.
        Assert.False(Lazy.IsCreated);
    }

    [Fact]
    public void Reading_the_instance_while_it_is_created_is_a_clear_error()
    {
        using var test = new TestWorld();
        // OnCreated reads Instance again before the first read has returned. The error goes to the
        // log, so this line itself does not throw.
        _ = Impatient.Instance;
        Assert.Equal(1, test.Log.TakeErrors("Impatient.Instance was read while Impatient was being created"));
    }

    [Fact]
    public void An_explicit_singleton_is_created_once_and_reachable_in_its_creation_call()
    {
        using var test = new TestWorld();
        // Unlike the lazy kind, reading before Create throws instead of creating.
        Assert.Throws<InvalidOperationException>(() => Explicit.Instance);
        Explicit.Create();
        Assert.True(Explicit.Instance.SawItself);
        // A second Create is refused as long as the first object lives; after the Destroy below it
        // works again.
        Assert.Throws<InvalidOperationException>(Explicit.Create);
        test.World.Destroy(Explicit.Instance.Owner);
        Assert.False(Explicit.Exists);
        Explicit.Create();
    }

    [Fact]
    public void An_explicit_singleton_that_fails_at_its_creation_tells_why_and_is_gone()
    {
        using var test = new TestWorld();
        var error = Assert.Throws<InvalidOperationException>(Broken.Create);
        Assert.Contains("Broken could not be created: no luck", error.Message, StringComparison.Ordinal);
        // A failed creation must leave neither a registered instance nor a component in the world,
        // though the object existed when OnCreated threw.
        Assert.False(Broken.Exists);
        Assert.Empty(test.World.FindComponents<Broken>());
        Assert.Equal(1, test.Log.TakeErrors("no luck"));
    }

    [Fact]
    public void Relay_callbacks_reach_everybody_who_still_listens()
    {
        using var test = new TestWorld();
        var late = new Listener();
        var good = new Listener();
        var bad = new Listener { OnJoin = () => throw new InvalidOperationException("deaf") };
        var leaving = new Listener();
        // Changes the set of listeners in the middle of a dispatch: leaving takes itself out and
        // puts late in.
        leaving.OnJoin = () =>
        {
            RelayNetworkExtension.Listeners.Remove(leaving);
            RelayNetworkExtension.Listeners.Add(late);
        };
        RelayNetworkExtension.Listeners.UnionWith([bad, leaving, good]);
        Hearing gone = Hearing.Instance;
        // Destroyed before the first dispatch, so its count has to stay at 0.
        test.World.Destroy(gone.Owner);

        RelayNetworkExtension.Dispatch(RelayCallback.JoinedRoom, null);
        // The round goes to those who listened when it began, so late is still at 0, and the
        // exception from bad does not keep the others from hearing.
        Assert.Equal((1, 1, 1, 0, 0), (bad.Joined, leaving.Joined, good.Joined, late.Joined, gone.Joined));
        RelayNetworkExtension.Dispatch(RelayCallback.JoinedRoom, null);
        // Now late has joined and leaving stays at 1.
        Assert.Equal((2, 1, 2, 1, 0), (bad.Joined, leaving.Joined, good.Joined, late.Joined, gone.Joined));
        // bad threw in both rounds, yet one error is expected.
        Assert.Equal(1, test.Log.TakeErrors("deaf"));
    }

    sealed class Lazy : LazySingleton<Lazy>;

    sealed class Impatient : LazySingleton<Impatient>
    {
        public override void OnCreated() => _ = Instance;
    }

    sealed class Explicit : Singleton<Explicit>
    {
        public bool SawItself { get; private set; }

        /// <summary>
        /// True only if Instance is already set when OnCreated runs.
        /// </summary>
        public override void OnCreated() => SawItself = Instance == this;
    }

    sealed class Broken : Singleton<Broken>
    {
        public override void OnCreated() => throw new InvalidOperationException("no luck");
    }

    sealed class Hearing : RelaySingleton<Hearing>
    {
        public int Joined { get; private set; }

        public override void OnJoinedRoom() => Joined++;
    }

    sealed class Listener : IRelayCallbacks
    {
        public int Joined { get; private set; }

        public Action? OnJoin { get; set; }

        public void OnJoinedRoom()
        {
            Joined++;
            OnJoin?.Invoke();
        }
    }
}
