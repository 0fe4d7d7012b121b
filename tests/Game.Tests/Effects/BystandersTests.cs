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

public sealed class BystandersTests
{
    /// <summary>
    /// Nobody's hat fills the picture, and one sees nobody from inside. Those farther away are solid: a face through which the wall behind it shone
    /// looked like a fault.
    /// </summary>
    [Theory]
    [InlineData(Team.Tr, 0.4f, 0)]
    [InlineData(Team.Tr, 1.3f, 0)]      // side by side in a door
    [InlineData(Team.Tr, 1.7f, byte.MaxValue)]
    [InlineData(Team.Tr, 5, byte.MaxValue)]
    [InlineData(Team.Ct, 0.4f, byte.MaxValue)]
    public void Friends_are_out_of_the_picture_only_where_they_would_fill_it(Team side, float metres, byte opacity)
    {
        using var view = new ViewOfAnother(side);

        view.Watch(metres, 0.4);
        Assert.Equal(opacity, view.Opacity);
        Assert.Equal(opacity == 0, view.ShadowSize == 0);   // a round shadow lay there under nobody
        Assert.Equal(opacity == 0 && metres > 1, view.Parts.Any(static part => part.Outline != null));   // from inside, the line was all over the picture
        Assert.Contains(view.Parts, static part => part is MeshRenderer);   // the gun, too

        view.TakeOtherGun();
        view.Watch(metres, 0.4);
        Assert.All(view.Parts, part => Assert.Equal(opacity == 0, part.Material?.Shading == Shading.Glass));
    }

    /// <summary>Their gun came round a corner and through the own one.</summary>
    [Theory]
    [InlineData(180, 0)]
    [InlineData(0, byte.MaxValue)]
    public void Friends_who_hold_their_gun_into_the_picture_are_out_of_it_sooner(float yaw, byte opacity)
    {
        using var view = new ViewOfAnother(Team.Tr, yaw);
        view.Watch(1.6f, 0.4);
        Assert.Equal(opacity, view.Opacity);
    }

    /// <summary>They vanished between two pictures, and who came back at once was a flicker.</summary>
    [Fact]
    public void Friends_fade_softly_and_dont_flicker_at_the_edge()
    {
        using var view = new ViewOfAnother(Team.Tr);
        view.Watch(1.45f, 0.4);
        Assert.Equal(byte.MaxValue, view.Opacity);

        view.Watch(1.3f, 0.4);
        view.Watch(1.5f, 0.8);
        Assert.Equal(0, view.Opacity);

        view.Watch(1.9f, 0.2);
        Assert.Equal(0, view.Opacity);
        view.Watch(1.9f, 0.4);
        Assert.DoesNotContain(view.Parts, static part => part.Material?.Shading == Shading.Glass);
        Assert.Equal(2, view.Fades);
    }

    /// <summary>It hung in the air, and nobody was there.</summary>
    [Fact]
    public void The_fire_of_friends_goes_with_them()
    {
        var fire = new PlayerInput { Fire = true };
        using var view = new ViewOfAnother(Team.Tr);
        view.Watch(1, 0.4);
        view.Watch(1, 0.5, fire);
        Assert.False(view.HasSeenFire);

        view.Watch(5, 0.8);
        view.Watch(5, 0.5, fire);
        Assert.True(view.HasSeenFire);
    }

    /// <summary>Eyes of a player, and somebody else before them.</summary>
    sealed class ViewOfAnother : IDisposable
    {
        readonly PlayersInRoom room = new(2);
        readonly PlayerController other;
        readonly PlayerController copy;
        readonly Transform eyes;
        byte last = byte.MaxValue;
        int way;

        public float ShadowSize => copy.Owner.Require<ContactShadow>().Size;

        public ViewOfAnother(Team side, float yaw = 90)
        {
            room.Join(0, Team.Tr);
            other = room.Join(1, side);
            room.RunUntil(() => room.Copy(0, other) != null);
            copy = room.Copy(0, other)!;
            room.Give(other, WeaponId.AKR);
            room.Place(other, new Vector3(0, 0, 8), yaw);
            eyes = room.In(0, () =>
            {
                RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr);
                MuzzleFlashEmitter.Instance.Initialize();
                return new SceneObject("Eyes").Add(new Bystanders()).Transform;
            });
        }

        public Renderer[] Parts => room.In(0, () => copy.Owner.GetAllBelow<Renderer>().ToArray());

        /// <summary>Of the body.</summary>
        public byte Opacity => Parts.OfType<SkinnedMeshRenderer>().First().Material is { Shading: Shading.Glass } glass ? glass.Tint.A : byte.MaxValue;

        /// <summary>How often the body began to go or to come back.</summary>
        public int Fades { get; private set; }

        public bool HasSeenFire { get; private set; }

        public void TakeOtherGun() => room.Give(other, WeaponId.M4);

        /// <param name="metres">From where.</param>
        public void Watch(float metres, double seconds, PlayerInput input = default)
        {
            using (room[0].Enter())
                eyes.Position = copy.Transform.Position + new Vector3(0, 1.6f, -metres);

            room.Play(other, seconds, input, () =>
            {
                HasSeenFire |= room.In(0, static () => MuzzleFlashEmitter.Instance.LiveCount > 0);
                int change = Opacity - last;
                Assert.InRange(change, -40, 40);
                if (change != 0 && MathF.Sign(change) != way)
                    Fades++;
                (last, way) = (Opacity, change == 0 ? way : MathF.Sign(change));
            });
        }

        public void Dispose() => room.Dispose();
    }
}
