using System.Numerics;
using Quorvane.Engine;
using Quorvane.Zandrove.Effects;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Tests.Player;
using Quorvane.Zandrove.Weapons;
using Xunit;

namespace Quorvane.Zandrove.Tests.Effects;

public sealed class KillerPortraitTests
{
    /// <summary>Pictures showed killers who had turned or run on since, and the guns of those who stood beside them hung in the air.</summary>
    [Fact]
    public void A_killer_is_pictured_alone_as_they_fired()
    {
        using var room = new PlayersInRoom(3);
        PlayerController killer = room.Join(0, Team.Tr), other = room.Join(1, Team.Tr);
        room.Join(2, Team.Ct);
        room.Give(killer, WeaponId.AKR);
        room.Give(other, WeaponId.P90);
        room.RunUntil(() => room.Copy(2, killer)?.Weaponry.HasWeapon(WeaponId.AKR) == true && room.Copy(2, other)?.Weaponry.HasWeapon(WeaponId.P90) == true);

        StillFigure figure;
        PlayerController model;
        using (room[2].Enter())
        {
            model = room.Copy(2, killer)!;
            figure = StillFigure.Of(model);
        }

        room.Run(0.2);
        using World.Scope scope = room[2].Enter();
        Renderer[] parts = DrawnOf(figure.Owner), others = DrawnOf(room.Copy(2, other)!.Owner, room.Copy(2, other)!.Weaponry.CurrentWeapon!.Owner);
        Assert.Contains(parts, part => part.Mesh == model.Weaponry.CurrentWeapon!.Owner.GetBelow<MeshRenderer>(includeInactive: true)!.Mesh);
        Assert.InRange(figure.Height, 1.3f, 1.8f);
        Bounds stood = figure.Body!.Bounds;
        model.Transform.Position += new Vector3(5, 0, 0);
        Assert.Equal(stood, figure.Body.Bounds);

        // They have the gun at their cheek, and before the face for whoever looks from the wrong side.
        PortraitView view = PortraitView.Find(room[2], figure.Transform.Position, figure.Transform.Forward, figure.Height, figure.SeenPartOfFace);
        Assert.True(figure.SeenPartOfFace(view.Eye) > 0.7f, $"From {view.Eye}, the gun hides the face.");

        using (new KillerPortrait())
        {
            Assert.All(others, static part => Assert.False(part.Enabled));
            Assert.All(parts, static part => Assert.True(part.Enabled));
        }

        Assert.NotEmpty(others);
        Assert.All(others, static part => Assert.True(part.Enabled));
    }

    static Renderer[] DrawnOf(params SceneObject[] objects) => [.. objects.SelectMany(static item => item.GetAllBelow<Renderer>()).Where(static part => part.Enabled).Distinct()];
}
