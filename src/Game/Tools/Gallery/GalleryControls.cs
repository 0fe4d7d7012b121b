/*
 * Fills one column with buttons, tabs, sliders, text fields and a small dialog, each showing a
 * fixed sample state. Fill adds them from top to bottom, and its helpers each add one row or block
 * to the column they are given; nothing is kept in fields here. StateButton holds a button in one
 * state, so that all states can stand side by side. GivesFocus waits for its own Start before it
 * focuses and selects in the text field beside it.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>What the player presses, moves and writes into.</summary>
static class GalleryControls
{
    const float ButtonHeight = 32;

    public static void Fill(SceneObject column)
    {
        SceneObject names = AddRow(column, "States", 14);
        // These captions belong to the buttons below by position only. Enum.GetValues sorts the
        // states by their numbers, so a state that is added or renumbered needs a change here too.
        foreach (string name in (string[])["NORMAL", "HOVER", "PRESSED", "OFF"])
            names.AddText(name, Rectangle.Sized(0, 14, grow: 1), name, TextStyles.Label, Colors.TextFaint, Corner.Center);
        foreach (var (caption, look) in new[]
            { ("Play", ButtonLook.Primary), ("Equip", ButtonLook.Normal), ("More", ButtonLook.Quiet), ("Sell", ButtonLook.Danger) })
        {
            SceneObject row = AddRow(column, caption, ButtonHeight);
            foreach (SelectableState state in Enum.GetValues<SelectableState>())
            {
                // Only the Disabled button also refuses input; the others differ just in the state
                // they are held in.
                var button = new StateButton(state) { Interactable = state != SelectableState.Disabled };
                row.AddButton($"{state}", Rectangle.Sized(0, 0, grow: 1), button, caption, look);
            }
        }

        SceneObject icons = AddRow(column, "Icons", ButtonHeight + 4);
        icons.AddButton("Invite", Rectangle.Sized(0, 0, grow: 1), "Invite a friend", null, Icons.Friends);
        // The row is 32 + 4 = 36 high, so a button 36 wide with only an icon comes out square.
        icons.AddButton("Refresh", Rectangle.Sized(36, 0), "", null, Icons.Refresh);
        icons.AddButton("Settings", Rectangle.Sized(36, 0), "", null, Icons.Settings);

        AddTabs(column);
        AddSlider(column, "Sensitivity", 0.42f, true);
        AddSlider(column, "Volume", 0.8f, false);

        SceneObject fields = AddRow(column, "Fields", ButtonHeight + 4);
        fields.AddTextField("Empty", Rectangle.Sized(0, 0, grow: 1), "Player or id");
        fields.AddTextField("Full", Rectangle.Sized(0, 0, grow: 1)).Value = "Vesna";
        TextField focused = column.AddTextField("Focused", Rectangle.Sized(0, ButtonHeight + 4));
        focused.Value = "A long message whose beginning has moved out of sight";
        // Selects the last five letters, "sight", once the field has started.
        focused.Owner.Add(new GivesFocus { Selected = 5 });
        AddDialog(column);
    }

    static void AddDialog(SceneObject column)
    {
        SceneObject ground = column.AddElement("Ground", Rectangle.Sized(0, 0, grow: 1));
        // The numbers depend on each other: two buttons of 110 and two margins of 12 take 244 of
        // the width of 252, which leaves 8 between them.
        SceneObject dialog = ground.AddElement("Dialog", Rectangle.At(Corner.Center, 0, -2, 252, 96));
        dialog.Add(new Image { Sprite = Shapes.PanelShadow, Color = Colors.Shadow });
        dialog.Add(new Image { Sprite = Shapes.Panel, Color = Colors.Dialog });
        dialog.Add(new Image { Sprite = Shapes.PanelOutline, Color = Colors.Line });
        dialog.AddText("Question", Rectangle.At(Corner.Top, 0, 14, 220, 24), "Leave the match?", TextStyles.Heading with { Size = 17 }, null, Corner.Center);
        dialog.AddButton("Stay", Rectangle.At(Corner.BottomLeft, 12, 12, 110, ButtonHeight), "Stay");
        dialog.AddButton("Leave", Rectangle.At(Corner.BottomRight, 12, 12, 110, ButtonHeight), "Leave", ButtonLook.Danger);
    }

    static void AddTabs(SceneObject column)
    {
        TabBar tabs = column.AddTabBar("Tabs", Rectangle.Sized(0, ButtonHeight + 4));
        foreach (string name in (string[])["Offers", "History"])
        {
            // Each turn of the loop has its own name, so each tab's function keeps returning the
            // caption it was made with.
            SimpleTabButton tab = tabs.AddTabButton(name, () => name);
            tab.SetSelected(name == "Offers");
            tab.SetNotificationCount(name == "History" ? 3 : 0);
        }
    }

    static void AddSlider(SceneObject column, string name, float value, bool interactable)
    {
        SceneObject row = AddRow(column, name, 24);
        row.AddText("Name", Rectangle.Sized(80, 0), name, TextStyles.Small, interactable ? Colors.TextSoft : Colors.TextFaint);
        Slider slider = row.AddSlider("Slider", Rectangle.Sized(0, 0, grow: 1), 0, 1, value);
        slider.Interactable = interactable;
        Text number = row.AddText("Value", Rectangle.Sized(30, 0), "", TextStyles.HudSmallNumber with { Size = 13 }, null, Corner.Right);
        // The slider has its value before the handler below is attached, so the first number must
        // be written by hand: 0.42 shows as 42.
        number.Write((int)(value * 100));
        slider.ValueChanged += now => number.Write((int)MathF.Round(now * 100));
    }

    static SceneObject AddRow(SceneObject column, string name, float height)
    {
        SceneObject row = column.AddElement(name, Rectangle.Sized(0, height));
        row.Add(new HorizontalLayout { Spacing = 6 });
        return row;
    }
}

/// <summary>Shows one state, whatever the pointer does.</summary>
sealed class StateButton(SelectableState shown) : ButtonEx
{
    /// <summary>
    /// Drops both arguments and passes on the fixed state, at once and without a transition. Hover
    /// or press therefore reach the base class as the state already shown.
    /// </summary>
    protected override void DoStateTransition(SelectableState state, bool instant) => base.DoStateTransition(shown, instant: true);
}

sealed class GivesFocus : Component
{
    /// <summary>So many letters at the end.</summary>
    public int Selected { get; set; }

    public override void Start()
    {
        var field = Require<TextField>();
        field.Focus();
        // Counts back from the end: with 5 selected of 53 letters it would run from 48 to 53. With
        // the default of 0 both ends meet behind the last letter. Selected must not exceed the
        // length, or the start turns negative.
        field.Select(field.Value.Length - Selected, field.Value.Length);
    }
}
