/*
 * Shows two ways for short-lived lines to go, in two columns with six lines at most handed to each
 * as a limit. On the left a TimedQueue gives out lines that each have their own lifetime; on the
 * right a TimedBatchRunner lets them leave one by one. The buttons and the Sample component call
 * the same two actions, so the lines at the start take the same path as those from a click.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>Lines that vanish by themselves: on time, or one after the other.</summary>
static class MessagesPage
{
    const int Lines = 6;
    const float Lifetime = 4;

    public static void Fill(SceneObject page)
    {
        page.Add(new HorizontalLayout { Spacing = Space.Medium });
        // Both actions capture this one variable, so the numbers run on across the two columns.
        int number = 0;

        SceneObject onTime = page.AddColumn("On time", "Each for 4 seconds");
        SceneObject add = onTime.AddButton("Add", Rectangle.Sized(0, Space.Control), "Add", null, Icons.Plus).Owner;
        TextView line = AddLine(onTime);
        var queue = new TimedQueue<TextView>(Lines, line, Lifetime, onTime.Add(new View()));
        Action addKill = () => queue.Take().SetText($"Marlow eliminated Vesna ({++number})");
        add.Require<Button>().Clicked += addKill;
        queue.Emptied += () => AudioManager.Instance.PlayReward();

        SceneObject oneByOne = page.AddColumn("One by one", "One leaves every 4 seconds");
        SceneObject buttons = oneByOne.AddElement("Buttons", Rectangle.Sized(0, Space.Control));
        buttons.Add(new HorizontalLayout { Spacing = Space.Small });
        Button more = buttons.AddButton("Add", Rectangle.Sized(0, 0, grow: 1), "Add", null, Icons.Plus);
        Button clear = buttons.AddButton("Clear", Rectangle.Sized(0, 0, grow: 1), "Clear", null, Icons.Trash);
        Text idle = oneByOne.AddText("Idle", Rectangle.FittedHeight(), () => LocalizedTerms.Common.EmptyList, TextStyles.Body, Colors.TextFaint);
        var batch = new TimedBatchRunner<TextView>(AddLine(oneByOne), Lines, Lifetime) { Completed = () => idle.Owner.Active = true };
        clear.Clicked += batch.Clear;
        Action addSale = () =>
        {
            // The text for the empty list goes as soon as a line is taken; Completed brings it
            // back when the batch has run out.
            idle.Owner.Active = false;
            batch.Get().SetText($"Zoya sells a Kestrel ({++number})");
        };
        more.Clicked += addSale;
        // The joined delegate runs addKill first, then addSale. With three calls at the start the
        // left column gets 1, 3 and 5, the right one 2, 4 and 6.
        page.Add(new Sample { Add = addKill + addSale });
    }

    static TextView AddLine(SceneObject column)
    {
        SceneObject line = column.AddElement("Line", Rectangle.Sized(0, 34));
        line.Add(new Image { Sprite = Shapes.Control, Color = Colors.Raised, TakesPointer = false });
        line.AddText("Text", Rectangle.Fill(new Edges(Space.Medium, 0)), "").Overflow = TextOverflow.Dots;
        return line.Add(new TextView());
    }

    /// <summary>Three lines to begin with.</summary>
    sealed class Sample : Component
    {
        public Action? Add { get; set; }

        public override void Start()
        {
            for (int i = 0; i < 3; i++)
                Add!();
        }
    }
}
