using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class NearFriendsTests
{
    /// <summary>Who aims at an enemy behind a friend sees the enemy. Friends who hide nobody are no ghosts, and nobody sees through an enemy.</summary>
    [Theory]
    [InlineData(Team.Tr, 1.9f, 0, 0, true)]
    [InlineData(Team.Tr, 1.2f, 4, -40, false)]   // beside the muzzle
    [InlineData(Team.Tr, 5, 0, 0, true)]
    [InlineData(Team.Tr, 12, 0, 0, true)]
    [InlineData(Team.Tr, 5, 4, 0, false)]
    [InlineData(Team.Ct, 1.2f, 0, 0, false)]
    [InlineData(Team.Ct, 5, 0, 0, false)]
    public void Players_look_through_friends_who_hide_an_enemy(Team side, float metres, float enemyAside, float past, bool isClear)
    {
        using var view = new ViewOfAnother(side, enemyAside);

        view.Watch(metres, past, 0.5);
        Assert.All(view.Parts, part => Assert.Equal(isClear, part.Material?.Shading == Shading.Ghost));
        Assert.Contains(view.Parts, part => part is MeshRenderer);   // the gun, too
        Assert.Equal(isClear, view.ShadowSize == 0);   // a round shadow lay there under nobody

        view.TakeOtherGun();
        view.Watch(metres, past, 0.5);
        Assert.All(view.Parts, part => Assert.Equal(isClear, part.Material?.Shading == Shading.Ghost));
    }

    /// <summary>They filled the middle of the picture, and then vanished at once. Opacity is that of the body.</summary>
    [Theory]
    [InlineData(Team.Tr, 0, new[] { 3f, 2.2f, 1.8f, 1.3f, 0.4f }, new[] { 255, 180, 120, 60, 0 })]
    [InlineData(Team.Tr, -70, new[] { 3f, 1.3f }, new[] { 255, 255 })]   // passes by
    [InlineData(Team.Ct, 0, new[] { 3f, 1.3f }, new[] { 255, 255 })]
    public void Friends_turn_to_glass_as_they_come_near(Team side, float past, float[] metres, int[] opacity)
    {
        using var view = new ViewOfAnother(side, enemyAside: 8);
        for (int i = 0; i < metres.Length; i++)
        {
            view.Watch(metres[i], past, 0.5);
            Assert.InRange(view.Opacity, opacity[i] - 25, opacity[i] + 25);
        }

        Assert.InRange(view.LargestStep, 0, 40);
    }

    /// <summary>Crosshairs pass over friends again and again, and they take other guns meanwhile: they flickered between glass and solid.</summary>
    [Fact]
    public void Friends_fade_slowly_and_wait_before_they_come_back()
    {
        using var view = new ViewOfAnother(Team.Tr, enemyAside: 0);
        view.Watch(5, 90, 0.3);
        Assert.Equal(byte.MaxValue, view.Opacity);

        view.Watch(5, 0, 0.3);
        byte clearest = view.Opacity;
        Assert.Equal(0, clearest);
        view.Watch(5, 90, 0.4);
        Assert.Equal(clearest, view.Opacity);
        view.TakeOtherGun();
        view.Watch(5, 0, 0.1);
        Assert.Equal(clearest, view.Opacity);

        view.Watch(5, 90, 1.1);
        Assert.DoesNotContain(view.Parts, static part => part.Material?.Shading is Shading.Glass or Shading.Ghost);
        Assert.InRange(view.LargestStep, 1, 40);
    }

    /// <summary>Eyes of a player, somebody else before them, and an enemy 6 m behind that one.</summary>
    sealed class ViewOfAnother : IDisposable
    {
        readonly PlayersInRoom room = new(3);
        readonly PlayerController other;
        readonly PlayerController copy;
        readonly Transform eyes;
        byte last = byte.MaxValue;

        public float ShadowSize => copy.Owner.Require<ContactShadow>().Size;

        /// <param name="enemyAside">Metres.</param>
        public ViewOfAnother(Team side, float enemyAside)
        {
            room.Join(0, Team.Tr);
            other = room.Join(1, side);
            room.RunUntil(() => room.Copy(0, other) != null);
            copy = room.Copy(0, other)!;
            room.Give(other, WeaponId.AKR);
            room.Place(other, new Vector3(0, 0, 8), 90);
            PlayerController enemy = room.Join(2, Team.Ct);
            room.RunUntil(() => room.Copy(0, enemy) != null);
            room.Place(enemy, new Vector3(enemyAside, 0, 14), 90);
            eyes = room.In(0, () =>
            {
                RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr);
                return new SceneObject("Eyes").Add(new NearFriends()).Transform;
            });
        }

        public Renderer[] Parts => room.In(0, () => copy.Owner.GetAllBelow<Renderer>().ToArray());

        /// <summary>Of the body, inside its outline.</summary>
        public byte Opacity => Parts.OfType<SkinnedMeshRenderer>().First().Material switch
        {
            { Shading: Shading.Glass } glass => glass.Tint.A,
            { Shading: Shading.Ghost } => 0,
            _ => byte.MaxValue,
        };

        /// <summary>By which the body's opacity changed from one frame to the next.</summary>
        public int LargestStep { get; private set; }

        public void TakeOtherGun() => room.Give(other, WeaponId.M4);

        /// <param name="metres">From where.</param>
        /// <param name="past">Degrees from the other player to where the eyes look.</param>
        public void Watch(float metres, float past, double seconds)
        {
            using (room[0].Enter())
            {
                eyes.Position = copy.Transform.Position + new Vector3(0, 1.6f, -metres);
                eyes.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(past));
            }

            room.Play(other, seconds, new PlayerInput(), () =>
            {
                LargestStep = Math.Max(LargestStep, Math.Abs(Opacity - last));
                last = Opacity;
            });
        }

        public void Dispose() => room.Dispose();
    }
}
