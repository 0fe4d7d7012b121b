/*
 * Tests two kinds of pool. NetworkObjectPool hands out scene objects by a string key, and the
 * nested Copy and Only components switch their owner on and off through the pool's callbacks.
 * KeyedObjectPool is tested through NumberPool, which names each item by its key and a running
 * number, so that the expected lists show the order of creation and of return.
 */
using System.Numerics;
using Quorvane.Engine;
using Quorvane.Engine.Tests;
using Quorvane.Zandrove.Relay;
using Xunit;

namespace Quorvane.Zandrove.Tests.Core;

public class PoolTests
{
    [Fact]
    public void Networked_copies_go_round_in_turn_and_never_twice()
    {
        using var test = new TestWorld();
        var pool = new NetworkObjectPool();
        var parent = new SceneObject("parent");
        string key = pool.RegisterPooled<Copy>(parent, 2);
        SceneObject first = Take(pool, key);
        SceneObject second = Take(pool, key);
        // Only two copies were asked for, so the third has to be made on demand.
        SceneObject third = Take(pool, key);
        Assert.Equal(3, new HashSet<SceneObject> { first, second, third }.Count);
        Assert.True(first.Active && first.Parent == parent);

        pool.Destroy(second);
        // Returning the same object again must not queue it twice, or the two takes below would
        // both give second.
        pool.Destroy(second);
        pool.Destroy(first);
        Assert.False(second.Active);
        // Destroys a copy that already waits in the pool, so the pool holds a dead entry during
        // the next takes.
        test.World.DestroyNow(first);
        Assert.Same(second, Take(pool, key));
        Assert.NotSame(second, Take(pool, key));

        pool.RegisterSingle<Only>();
        SceneObject only = Take(pool, nameof(Only));
        Assert.Same(only, Take(pool, nameof(Only)));
        Assert.Throws<ArgumentException>(pool.RegisterSingle<Only>);
        Assert.Null(pool.Instantiate("Unknown", Vector3.Zero, Quaternion.Identity));
    }

    [Fact]
    public void A_keyed_pool_grows_on_demand_and_refuses_what_it_did_not_hand_out()
    {
        var pool = new NumberPool();
        Assert.Equal(4, pool.GetAllItems().Length);
        string[] taken = [pool.GetFromPool('a'), pool.GetFromPool('a'), pool.GetFromPool('a')];
        // Populate(2) builds a0, a1, b2 and b3; the third request for 'a' finds none free and
        // builds a4.
        Assert.Equal(["a0", "a1", "a4"], taken);
        Assert.True(pool.HasNoFreeItem('a') && pool.IsInUse("a1"));

        pool.ReturnToPool("a1");
        Assert.Throws<KeyNotFoundException>(() => pool.ReturnToPool("a1"));
        Assert.Throws<KeyNotFoundException>(() => pool.GetFromPool('x'));
        // a1 now stands behind a4, because a returned item goes to the end of its key's items.
        Assert.Equal(["a0", "a4", "a1", "b2", "b3"], pool.GetAllItems());

        pool.SetUps.Clear();
        pool.SetUpAll();
        Assert.Equal("template A,template B,a0,a4,a1,b2,b3", string.Join(",", pool.SetUps));
    }

    static SceneObject Take(NetworkObjectPool pool, string key) => pool.Instantiate(key, Vector3.Zero, Quaternion.Identity)!;

    class Copy : Component, IPooledObject
    {
        public void OnPoolCreate() => Owner.Active = false;

        public void Initialize() => Owner.Active = true;

        public void OnReturnToPool() => Owner.Active = false;
    }

    sealed class Only : Copy;

    sealed class NumberPool : KeyedObjectPool<char, string, string, int>
    {
        int built;

        /// <summary>
        /// The initializer of SetUps has run before this body, so set-up calls during Populate find
        /// a list.
        /// </summary>
        public NumberPool() => Populate(2);

        public List<string> SetUps { get; } = [];

        protected override Dictionary<char, string> LoadTemplates() => new() { ['a'] = "A", ['b'] = "B" };

        /// <summary>
        /// The name is built first, so the first item is "a0" with 1 as its data.
        /// </summary>
        protected override PoolEntry Create(char key, string template) => new($"{key}{built++}", built);

        protected override void SetUpTemplate(string template) => SetUps.Add($"template {template}");

        protected override void SetUpItem(string item, int itemData, string template) => SetUps.Add(item);
    }
}
