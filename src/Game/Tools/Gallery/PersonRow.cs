/*
 * Shows one player as a row with face, name and uid. Add builds the row and hands its parts to the
 * view, and Show then fills them from a player, so a row has to come from Add before it is shown.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>A player in a list of the gallery.</summary>
sealed class PersonRow : View
{
    public AvatarImage? Avatar { get; set; }

    public Text? PersonName { get; set; }

    public Text? Uid { get; set; }

    public static PersonRow Add(SceneObject parent)
    {
        SceneObject row = parent.AddRowGround("Person", 44);
        SceneObject line = row.AddElement("Line", Rectangle.Fill(new Edges(Space.Small, 0)));
        line.Add(new HorizontalLayout { Spacing = Space.Medium, Alignment = Corner.Left, Stretch = false });
        AvatarImage avatar = line.AddAvatar("Face", Rectangle.Sized(32, 32));
        // The name grows into the width that is left and ends in dots, while the uid takes the
        // width of its text.
        Text name = line.AddText("Name", Rectangle.Sized(0, 24, grow: 1), "", TextStyles.Strong);
        name.Overflow = TextOverflow.Dots;
        Text uid = line.AddText("Uid", Rectangle.Fitted(), "", TextStyles.Small, Colors.TextSoft);
        return row.Add(new PersonRow { Avatar = avatar, PersonName = name, Uid = uid });
    }

    /// <summary>
    /// Sets all parts and the selection anew, so a row used again keeps nothing of the player
    /// before.
    /// </summary>
    public void Show(VornPlayer player, bool isSelected)
    {
        PersonName!.Value = player.Name;
        Uid!.Value = player.Uid;
        Avatar!.ShowAvatar(player);
        SetSelected(isSelected);
    }

    public void SetSelected(bool selected) => Owner.SetSelected(selected);
}
