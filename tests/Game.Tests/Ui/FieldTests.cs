/*
 * Checks the input fields of the menus: sliders with a number field beside them, radio groups and
 * select fields with arrows. The tests set values from code or act as a player would through
 * UiFixture, then compare the value, the text shown and what the change callback reported. A
 * common rule runs through them: an entry that doesn't fit is replaced by a valid value, and the
 * display follows it.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

public sealed class FieldTests : IDisposable
{
    readonly UiFixture ui = new();

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// 999 is drawn to the upper limit of 100. Text that is no number leaves the value at 50 and is
    /// itself replaced by "50".
    /// </summary>
    [Theory]
    [InlineData("12", 12, "12")]
    [InlineData("999", 100, "100")]
    [InlineData("many", 50, "50")]
    [InlineData("", 50, "50")]
    public void A_written_number_moves_the_slider_or_gives_way_to_the_true_one(string entry, int expected, string shown)
    {
        var slider = new IntSlider();
        ui.Root.AddNumberSlider("Volume", Rectangle.At(Corner.Top, 0, 0, 400, 40), slider, 5, 100);
        Assert.Equal("5", slider.NumText!.Value);
        slider.Value = 50;
        var reports = new List<int>();
        slider.OnValueChanged = reports.Add;

        slider.NumText.Focus();
        slider.NumText.Value = entry;
        ui.Press(Key.Enter);

        Assert.Equal((expected, shown), (slider.Value, slider.NumText.Value));
        // The callback is set after the value became 50, so it hears only what the entry does.
        // Where the value stays 50, nothing may be reported.
        Assert.Equal(expected == 50 ? [] : [expected], reports);
    }

    [Fact]
    public void A_number_that_was_not_confirmed_does_not_stay()
    {
        var slider = new FloatSlider();
        ui.Root.AddNumberSlider("Sensitivity", Rectangle.At(Corner.Top, 0, 0, 400, 40), slider, 0.5f, 4);
        slider.Value = 0.5f;   // where the slider stands already
        Assert.Equal(0.5f, slider.Value);
        slider.NumText!.Focus();
        ui.Step();
        ui.Input.Type("3");
        ui.Step();
        Assert.Equal("3", slider.NumText.Value);
        // Escape drops the typed "3" and writes the text anew from the value, with two decimals.
        ui.Press(Key.Escape);
        Assert.Equal(("0.50", 0.5f), (slider.NumText.Value, slider.Value));
    }

    [Fact]
    public void A_written_number_counts_when_the_player_turns_to_something_else()
    {
        var slider = new FloatSlider();
        ui.Root.AddNumberSlider("Sensitivity", Rectangle.At(Corner.Top, 0, 0, 400, 40), slider, 0.5f, 4);
        slider.Value = 1.23456f;
        ui.Step();

        // Untouched, a value keeps what its text doesn't show.
        Edit(null);
        // The text shows two decimals, so reading it back on leaving would turn 1.23456 into 1.23.
        // An untouched field must therefore leave the value alone.
        Assert.Equal(1.23456f, slider.Value);
        Edit("3");
        Assert.Equal(3, slider.Value);

        void Edit(string? text)
        {
            ui.Click(slider.NumText!.Owner);
            slider.NumText.Focus();
            if (text != null)
                ui.Input.Type(text);
            ui.Step();
            // A click on an empty place takes the focus from the field, which confirms the entry
            // without Enter.
            ui.Click(new System.Numerics.Vector2(20, 20));
        }
    }

    [Fact]
    public void A_stored_value_that_is_no_longer_offered_becomes_the_first_option()
    {
        var group = new RadioButtonGroup<string>();
        ui.Root.AddRadioGroup("Quality", Rectangle.At(Corner.Top, 0, 0, 400, 40), group);
        group.SetOptions(["low", "high"]);
        string? reported = null;
        group.OnValueChanged = value => reported = value;
        // "ultra" is not among the options, so the group falls back to "low" and reports that,
        // letting the owner learn that its stored value was replaced.
        group.Value = "ultra";
        Assert.Equal(("low", "low"), (group.Value, reported));
        ui.Step();
        ui.Click("high");
        Assert.Equal(("high", "high"), (group.Value, reported));
    }

    [Fact]
    public void Arrows_step_through_the_options_and_around()
    {
        var field = new Letters { Options = ["A", "B", "C"] };
        ui.Root.AddSelectField("Letter", Rectangle.At(Corner.Top, 0, 0, 400, 40), field);
        ui.Step();
        // The field starts at "A", so left wraps around to "C"; two steps to the right then lead
        // over "A" to "B".
        ui.Click(field.LeftButton!.Owner);
        Assert.Equal("C", field.Value);
        ui.Click(field.RightButton!.Owner);
        ui.Click(field.RightButton.Owner);
        Assert.Equal(("B", "B"), (field.Value, field.Shown));
        // As in the radio group, a value that is not offered becomes the first option.
        field.Value = "Z";
        Assert.Equal("A", field.Value);
    }

    sealed class Letters : SelectField<string>
    {
        public string? Shown { get; private set; }

        /// <summary>
        /// Keeps what the field was told to display, so that a test can compare it with Value.
        /// </summary>
        protected override void ShowValue(Image image, string value) => Shown = value;
    }
}
