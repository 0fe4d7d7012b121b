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
    /// <summary>Who aims past a friend sees the enemy, and nobody sees through an enemy.</summary>
    [Theory]
    [InlineData(Team.Tr, 1.2f, true)]
    [InlineData(Team.Tr, 3.2f, false)]
    [InlineData(Team.Ct, 1.2f, false)]
    public void Players_look_through_friends_before_them(Team side, float metres, bool isClear)
    {
        using var room = new PlayersInRoom(2);
        room.Join(0, Team.Tr);
        PlayerController other = room.Join(1, side);
        room.RunUntil(() => room.Copy(0, other) != null);
        PlayerController copy = room.Copy(0, other)!;
        room.Give(other, WeaponId.AKR);
        room.Place(other, new Vector3(0, 0, 8), 90);
        Transform eyes = room.In(0, () =>
        {
            RelayNetwork.Client.LocalPlayer.SetTeam(Team.Tr);
            return new SceneObject("Eyes").Add(new NearFriends()).Transform;
        });

        Look(metres);
        Assert.All(Parts(), part => Assert.Equal(isClear, part.Material?.Shading == Shading.Glass));
        Assert.Contains(Parts(), part => part is MeshRenderer);   // the gun, too

        room.Give(other, WeaponId.M4);
        Look(metres);
        Assert.All(Parts(), part => Assert.Equal(isClear, part.Material?.Shading == Shading.Glass));

        Look(6);
        Assert.DoesNotContain(Parts(), static part => part.Material?.Shading == Shading.Glass);

        Renderer[] Parts() => room.In(0, () => copy.Owner.GetAllBelow<Renderer>().ToArray());

        void Look(float from)
        {
            using (room[0].Enter())
                eyes.Position = copy.Transform.Position + new Vector3(0, 1.6f, -from);
            room.Play(other, 0.5, new PlayerInput());
        }
    }
}
