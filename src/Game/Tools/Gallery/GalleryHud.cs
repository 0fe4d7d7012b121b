using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Tools;

/// <summary>How the look works while playing: few things, large numbers, nothing in the middle.</summary>
static class GalleryHud
{
    public static void Fill(SceneObject root)
    {
        AddScore(root);
        AddHealth(root);
        AddAmmo(root);
        AddKill(root, 0, "Marlow", Colors.Ct, "Vesna", Colors.Tr);
        root.AddText("Bare", Rectangle.At(Corner.TopLeft, 196, 28, 240, 24), "A text on the open sky", TextStyles.Strong).Shadow = Colors.Shadow;
        root.AddText("Bare2", Rectangle.At(Corner.Bottom, 0, 34, 300, 24), "Press  E  to defuse", TextStyles.Strong, null, Corner.Center).Shadow = Colors.Shadow;
    }

    static void AddScore(SceneObject root)
    {
        SceneObject panel = root.AddPanel("Score", Rectangle.At(Corner.Top, 0, 16, 300, 50), Colors.HudPanel);
        AddSide("Ct", Corner.Left, Colors.Ct, 7);
        AddSide("Tr", Corner.Right, Colors.Tr, 5);
        panel.AddText("Time", Rectangle.At(Corner.Top, 0, 5, 100, 28), "1:24", TextStyles.HudNumber with { Size = 26 }, null, Corner.Center);
        panel.AddText("Round", Rectangle.At(Corner.Bottom, 0, 5, 100, 12), "ROUND 13", TextStyles.Label with { Size = 10 }, Colors.TextSoft, Corner.Center);

        void AddSide(string name, Corner corner, SideColors colors, int score)
        {
            SceneObject side = panel.AddElement(name, Rectangle.At(corner, 6, 0, 62, 38));
            side.Add(new Image { Sprite = Shapes.Control, Color = colors.Deep });
            side.AddText("Score", Rectangle.Fill(), "", TextStyles.HudNumber with { Size = 25 }, null, Corner.Center).Write(score);
        }
    }

    static void AddHealth(SceneObject root)
    {
        SceneObject panel = root.AddPanel("Health", Rectangle.At(Corner.BottomLeft, Space.Screen, 20, 252, 58), Colors.HudPanel);
        panel.AddText("Number", Rectangle.At(Corner.Left, 10, 0, 62, 40), "86", TextStyles.HudNumber, null, Corner.Center);
        panel.AddText("Label", Rectangle.At(Corner.TopLeft, 82, 10, 100, 12), "HEALTH", TextStyles.Label with { Size = 10 }, Colors.TextSoft);
        AddBar(panel, 18, 8, 0.86f, Colors.Good);
        AddBar(panel, 10, 4, 0.66f, Colors.Ct.Light);
    }

    static void AddBar(SceneObject panel, float y, float height, float part, Color color)
    {
        SceneObject bar = panel.AddElement("Bar", Rectangle.At(Corner.BottomLeft, 82, y, 152, height));
        bar.Add(new Image { Sprite = RoundedShape.Pill, Color = Colors.Chosen });
        bar.AddImage("Value", Rectangle.Between(new(0, 0), new(part, 1)), RoundedShape.Pill, color);
    }

    static void AddAmmo(SceneObject root)
    {
        SceneObject panel = root.AddPanel("Ammo", Rectangle.At(Corner.BottomRight, Space.Screen, 20, 228, 58), Colors.HudPanel);
        panel.AddText("Loaded", Rectangle.At(Corner.Left, 12, 0, 70, 40), "24", TextStyles.HudNumber, null, Corner.Right);
        panel.AddText("Rest", Rectangle.At(Corner.Left, 90, -3, 50, 24), "/ 90", TextStyles.HudSmallNumber, Colors.TextSoft);
        panel.AddText("Weapon", Rectangle.At(Corner.TopRight, 14, 12, 80, 12), "KESTREL", TextStyles.Label with { Size = 10 }, Colors.Accent, Corner.Right);
        SceneObject rounds = panel.AddElement("Rounds", Rectangle.At(Corner.BottomRight, 14, 12, 58, 10));
        rounds.Add(new HorizontalLayout { Spacing = 3 });
        for (int i = 0; i < 12; i++)
            rounds.AddImage("Round", Rectangle.Sized(2, 10), null, i < 10 ? Colors.Text : Colors.TextFaint);
    }

    static void AddKill(SceneObject root, float y, string killer, SideColors killerSide, string victim, SideColors victimSide)
    {
        SceneObject row = root.AddPanel("Kill", Rectangle.At(Corner.TopRight, Space.Screen, 22 + y, 0, 28), Colors.HudPanel);
        row.Get<Rectangle>()!.FitWidth = true;
        row.Add(new HorizontalLayout { Padding = new Edges(Space.Medium, 0), Spacing = Space.Small, Alignment = Corner.Left, Stretch = false });
        row.AddText("Killer", Rectangle.Fitted(), killer, TextStyles.Strong with { Size = 13 }, killerSide.Light);
        row.AddImage("Weapon", Rectangle.Sized(16, 16), Icons.Target, Colors.Text);
        row.AddText("Victim", Rectangle.Fitted(), victim, TextStyles.Strong with { Size = 13 }, victimSide.Light);
    }
}
