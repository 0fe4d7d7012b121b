/*
 * Fills a gallery page with buttons that open dialogs, progress displays and an error message.
 * Questions hand the pressed button to Take, which writes it into the answer line of the third
 * column; the name dialog writes there through NameChosen. Wait and Fail stand in for real work,
 * one by passing time and the other by throwing after a while.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Relay;

namespace Quorvane.Zandrove.Tools;

/// <summary>Every kind of dialog, and what it answered.</summary>
static class DialogsPage
{
    public static void Fill(SceneObject page)
    {
        page.Add(new HorizontalLayout { Spacing = Space.Medium });
        SceneObject messages = page.AddColumn("Messages", "Messages and questions");
        SceneObject waiting = page.AddColumn("Waiting", "Waiting and failing");
        SceneObject own = page.AddColumn("Own", "A layout of its own");
        Text answer = own.AddText("Answer", Rectangle.FittedHeight(), "No answer yet", TextStyles.Body, Colors.TextSoft);

        Add(messages, "Tell", () => Dialogs.ShowAlert("Invitation sent", "Vesna gets it as soon as her match is over."));
        Add(messages, "Ask", () => Dialogs.CreateConfirm("Leave the match?", "You lose what you earned in it.").ShowWithCallback(Take));
        Add(messages, "Three answers", () => Dialogs.Create(
            "Save your changes?",
            "You moved four buttons of the layout.",
            new DialogButton("Save"),
            new DialogButton("Discard"),
            Dialogs.CancelButton).ShowWithCallback(Take));
        Add(messages, "Picture", () => Dialogs.Create("A new face", new Texture(SamplePeople.Paint(1, 160)), Dialogs.OkButton).ShowWithCallback(Take));

        // The task is made inside the lambda, so each click starts a new one.
        Add(waiting, "Two seconds", () => UiTaskRunner.RunWithProgress(Wait(2)));
        Add(waiting, "A moment", () => UiTaskRunner.RunWithProgress(Wait(0.1)));
        Add(waiting, "A request that fails", () => UiTaskRunner.RunWithProgress(Fail()));
        // The exception is only made, not thrown: the presenter shows it as it would show a real
        // one.
        Add(waiting, "A full match", () => ServiceErrorPresenter.Show(new JoinRoomFailedException(32765, "full")));

        // Made once and hidden with the page's other content; the button below shows the same
        // dialog again each time.
        NameDialog dialog = NameDialog.Add(page);
        dialog.NameChosen = name => answer.Value = $"Your name is {name}.";
        Add(own, "Choose a name", dialog.Show);

        void Take(DialogButton pressed) => answer.Value = $"The answer was \"{pressed.Text}\".";
    }

    static void Add(SceneObject column, string caption, Action open) =>
        column.AddButton(caption, Rectangle.Sized(0, Space.Control), caption).Clicked += open;

    /// <summary>
    /// Runs on the world's clock instead of the system's, so the delay follows whatever time that
    /// clock keeps.
    /// </summary>
    static Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), World.Current.Clock);

    /// <summary>
    /// The error arrives through the task, half a second after the call, and so while the progress
    /// is being shown.
    /// </summary>
    static async Task Fail()
    {
        await Wait(0.5);
        throw new IOException("The gallery's request failed, as it should.");
    }

    sealed class NameDialog : BaseDialog
    {
        public TextField? Field { get; set; }

        [NotCloned]
        public Action<string>? NameChosen { get; set; }

        public static NameDialog Add(SceneObject parent)
        {
            // Starts inactive, so the dialog stays out of sight until Show.
            SceneObject ground = new SceneObject("Name dialog", parent, active: false).With(Rectangle.Fill());
            // The page lays its children out side by side; without this the dialog would become a
            // fourth column instead of covering the page.
            ground.Get<Rectangle>()!.IgnoresLayout = true;
            ground.Add(new Image { Color = Colors.Shadow });
            SceneObject panel = ground.AddFloatingPanel("Panel", Rectangle.At(Corner.Center, 0, 0, 420, 0));
            // The height of 0 above is only a start: the panel grows with its content.
            panel.Get<Rectangle>()!.FitHeight = true;
            panel.Add(new VerticalLayout { Padding = new Edges(Space.Wide), Spacing = Space.Medium });
            panel.AddText("Title", Rectangle.FittedHeight(), "How shall others call you?", TextStyles.Heading);
            TextField field = panel.AddTextField("Name", Rectangle.Sized(0, Space.Control), "Name");
            field.CharacterLimit = 16;
            Rectangle corner = Rectangle.At(Corner.TopRight, Space.Small, Space.Small, 36, 36);
            // Keeps the close button in the corner, out of the panel's vertical layout.
            corner.IgnoresLayout = true;
            // Field is set in the initializer, so that it is there before OnCreated needs it.
            return ground.Add(new NameDialog { Field = field, CloseButton = panel.AddCloseButton("Close", corner) });
        }

        public override void OnCreated()
        {
            base.OnCreated();
            Field!.EditingEnded += name =>
            {
                // The name is handed over before the dialog hides. Without a listener it just
                // closes.
                NameChosen?.Invoke(name);
                Hide();
            };
        }

        public override void Show()
        {
            base.Show();
            // Lets the player type at once, without clicking the field first.
            Field!.Focus();
        }
    }
}
