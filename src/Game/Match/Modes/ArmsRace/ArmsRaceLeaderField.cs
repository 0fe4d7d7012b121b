using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>The best player of a side, with the number of their weapon, where other modes have the side's score.</summary>
sealed class ArmsRaceLeaderField
{
    const float Width = 84, FaceSize = 30, NumberWidth = 34;

    readonly FramedFace face;
    readonly Text number;

    /// <param name="isFaceFirst">Faces stand at the outer ends of the line.</param>
    public ArmsRaceLeaderField(SceneObject dock, string name, Color ground, bool isFaceFirst)
    {
        SceneObject field = dock.AddDockField(name, Width, ground).Owner;
        face = new FramedFace(field, Rectangle.At(isFaceFirst ? Corner.Left : Corner.Right, 10, 0, FaceSize, FaceSize), 3, 2);
        SceneObject star = face.Place.AddImage("Leader", Rectangle.At(isFaceFirst ? Corner.TopLeft : Corner.TopRight, -7, -5, 16, 16), RoundedShape.Pill, Colors.Accent).Owner;
        star.AddImage("Star", Rectangle.At(Corner.Center, 0, 0, 12, 12), Icons.Star, Colors.OnAccent);
        number = field.AddText("Weapon", Rectangle.Along(isFaceFirst ? Side.Right : Side.Left, NumberWidth, 4), "1", new TextStyle(24, FontWeight.Bold, 1.2f, 0, EvenDigits: true), null, Corner.Center);
        Show(null);
    }

    /// <param name="leader">Null as long as nobody of the side has won a weapon.</param>
    public void Show(RelayPlayer? leader)
    {
        face.Place.Active = leader != null;
        if (leader != null)
            face.Show(leader, leader.EdgeColor());
        number.Write((leader?.GetLevel() ?? 0) + 1);
    }
}
