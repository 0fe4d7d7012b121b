/*
 * Shows a level as a card and keeps whether it is selected. Add sets the first state without
 * asking Toggled; each later click passes through Toggle, which changes the state only if Toggled
 * agrees. LateUpdate fits the picture and the size of the name to the card.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match.Level;

namespace Quorvane.Zandrove.Friends;

/// <summary>A level that can be chosen, as large as its picture deserves.</summary>
sealed class LevelSelectItemView : View
{
    static readonly Color Dark = new(128, 128, 128);

    RawImage picture = null!;
    Text nameText = null!;
    float shownWidth;
    SceneObject checkmark = null!;

    public LevelDefinition Level { get; private set; } = null!;

    public bool IsSelected { get; private set; }

    /// <summary>Says whether the player may change the state to this.</summary>
    public required Func<bool, bool> Toggled { get; init; }

    public static LevelSelectItemView Add(SceneObject parent, LevelDefinition level, bool isSelected, Func<bool, bool> toggled)
    {
        SceneObject card = parent.AddChoiceCard(level.Name, out SceneObject mark, cornerWidth: 56, edge: 4);
        var view = new LevelSelectItemView { Toggled = toggled, Level = level, checkmark = mark };
        view.picture = card.AddElement("Picture", Rectangle.Fill()).Add(new RawImage { Texture = level.FullScreenImage, TakesPointer = false });
        card.AddShadeBelow(180, 1600, Colors.Night.WithAlpha(0.9f));
        view.nameText = card.AddText("Name", Rectangle.Along(Side.Bottom, 42, 22, Space.Large), level.DisplayName, TextStyles.Name);
        view.nameText.Overflow = TextOverflow.Dots;
        // The mark was made before the picture and the shade, which would cover it if it stayed
        // there.
        mark.SiblingIndex = int.MaxValue;
        card.Require<Button>().Clicked += view.Toggle;
        card.Add(view);
        // Needs the picture and the checkmark, so it comes after both are set.
        view.SetSelected(isSelected);
        return view;
    }

    public override void LateUpdate(float seconds)
    {
        picture.CutToFit();
        float width = picture.Rectangle.Width;
        if (width == shownWidth)
            return;

        // Where many levels stand side by side, their names still fit.
        const float smallest = 19, share = 0.13f;
        shownWidth = width;
        // A width of 100 gives 13, raised to 19; wide cards stop at the style's own size. That
        // size must not be below 19, or Math.Clamp throws.
        nameText.Style = TextStyles.Name with { Size = Math.Clamp(width * share, smallest, TextStyles.Name.Size) };
    }

    void Toggle()
    {
        if (Toggled(!IsSelected))
            SetSelected(!IsSelected);
    }

    void SetSelected(bool selected)
    {
        // Flag and check change together, so what the dialog counts is what the player sees.
        IsSelected = checkmark.Active = selected;
        picture.Color = selected ? Color.White : Dark;
    }
}
