/*
 * Holds a player's picture and its coloured outline under one scene object, so that both move with
 * Place and change together in Show.
 */
using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;

namespace Quorvane.Zandrove.Match;

/// <summary>A player's face with an edge around it.</summary>
sealed class FramedFace
{
    readonly PlayerFace picture;
    readonly Image edge;

    /// <param name="place">The face's own; the edge lies outside.</param>
    public FramedFace(SceneObject parent, Rectangle place, float radius, float edgeWidth)
    {
        Place = parent.AddElement("Face", place);
        picture = PlayerFace.Add(Place, "Picture", Rectangle.Fill(), radius);
        // The negative inset pushes the edge outwards, and the radius grows equally to keep the
        // corners parallel: radius 10 and width 2 give 12.
        edge = Place.AddImage("Edge", Rectangle.Fill(-edgeWidth), new RoundedShape(radius + edgeWidth, outline: edgeWidth));
    }

    public SceneObject Place { get; }

    public void Show(RelayPlayer player, Color edgeColor)
    {
        picture.Show(player);
        edge.Color = edgeColor;
    }
}
