/*
 * Takes lines and avatars through reuse, running out of copies and running out of time. The lines
 * stand in one column, made by AddLine, and Visible reads the texts of the shown ones in the order
 * of the column. Time passes as the fixture steps, so the tests can place a check just after a
 * line is due to go.
 */
using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Kit;
using Xunit;

namespace Quorvane.Zandrove.Tests.Ui;

/// <summary>Widgets that reuse a fixed number of copies.</summary>
public sealed class PoolTests : IDisposable
{
    readonly UiFixture ui = new();
    readonly SceneObject column;

    public PoolTests()
    {
        column = ui.Root.AddElement("Column", Rectangle.Fill());
        column.Add(new Quorvane.Engine.VerticalLayout());
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_pool_shows_as_many_as_are_taken()
    {
        var pool = new ViewPool<TextView>(AddLine(), 5);
        Assert.Equal(3, pool.Take(3).Length);
        Assert.Equal(3, Visible().Length);
        Assert.Same(pool.InUse[0], pool.Next());
        pool.Reset();
        pool.Next();
        pool.HideRest();
        Assert.Single(Visible());
        Assert.Throws<IndexOutOfRangeException>(() => pool.Take(6));
    }

    [Fact]
    public void Lines_leave_in_their_order_when_their_time_is_over()
    {
        var owner = column.Add(new View());
        var queue = new TimedQueue<TextView>(3, AddLine(), 5, owner);
        int emptied = 0;
        queue.Emptied += () => emptied++;
        for (int i = 0; i < 4; i++)
        {
            queue.Take().SetText($"{i}");
            ui.Run(1);
        }

        // The fourth line took the place of 0, the oldest of three, before its five seconds were
        // over, and had to move to the end of the column.
        Assert.Equal(["1", "2", "3"], Visible());
        ui.Run(2.1f);   // now 6.1 s; the second came after 1 s
        Assert.Equal(["2", "3"], Visible());
        ui.Run(1);
        Assert.Equal(["3"], Visible());
        ui.Run(1);
        Assert.Empty(Visible());
        Assert.Equal(1, emptied);

        // While the owner is hidden, lines come and go as always.
        queue.Take().SetText("4");
        owner.Hide();
        ui.Run(3);
        queue.Take().SetText("5");
        ui.Run(2.1f);
        owner.Show();
        Assert.Equal(["5"], Visible());
        ui.Run(3);
        Assert.Empty(Visible());
    }

    [Fact]
    public void A_burst_of_messages_leaves_one_by_one()
    {
        int completed = 0;
        var runner = new TimedBatchRunner<TextView>(AddLine(), 3, 2) { Completed = () => completed++ };
        foreach (string text in (string[])["a", "b", "c", "d"])
            runner.Get().SetText(text);
        Assert.Equal(["b", "c", "d"], Visible());
        // The lines came in the same frame, yet they go one at a time, two seconds apart: b by 2.1
        // s, c by 4.1 s.
        ui.Run(2.1f);
        Assert.Equal(["c", "d"], Visible());
        ui.Run(2);
        Assert.Equal(["d"], Visible());
        runner.Clear();
        Assert.Equal(1, completed);
        runner.Get().SetText("e");
        ui.Run(4.2f);
        Assert.Equal((0, 2), (Visible().Length, completed));
    }

    [Fact]
    public void A_late_avatar_does_not_land_on_the_player_who_took_the_row()
    {
        var answers = new Dictionary<string, TaskCompletionSource<byte[]>> { ["1"] = new(), ["2"] = new() };
        AvatarImage.Loader = id => answers[id].Task;
        AvatarImage avatar = column.AddAvatar("Face", Rectangle.Sized(32, 32));
        RawImage image = avatar.Owner.Require<RawImage>();

        avatar.ShowAvatar(new VornPlayer("a", "a", "Marlow", "1", null));
        avatar.ShowAvatar(new VornPlayer("b", "b", "Vesna", "2", null));
        // The first answer comes when the row already belongs to the second player, so it must be
        // thrown away.
        answers["1"].SetResult(new Picture(8, 8).ToPng());
        ui.Step(3);
        Assert.False(image.Enabled);

        answers["2"].SetResult(new Picture(600, 300).ToPng());
        ui.Step(3);
        Texture shown = image.Texture!;
        // The longer side is brought down to 256 and the other with it: 300 × 256 / 600 = 128.
        Assert.Equal((256, 128), (shown.Width, shown.Height));

        // A row that is filled again keeps its face.
        avatar.ShowAvatar(new VornPlayer("b", "b", "Vesna", "2", null));
        Assert.Same(shown, image.Texture);

        avatar.ShowAvatar(new VornPlayer("c", "c", "Brandt", "", null));
        Assert.False(image.Enabled);
        // The avatar owns the texture it made and must destroy it when another player takes the
        // row, or each change would leak one.
        Assert.False(shown.Exists());
    }

    TextView AddLine()
    {
        SceneObject line = column.AddElement("Line", Rectangle.Sized(0, 20));
        line.AddText("Text", Rectangle.Fill(), "");
        return line.Add(new TextView());
    }

    string[] Visible() => [.. column.GetAllBelow<TextView>().Select(v => v.Text)];
}
