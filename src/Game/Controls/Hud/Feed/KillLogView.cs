using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Controls;

/// <summary>The last kills, the newest below. Each stays for three seconds; a fourth takes the place of the oldest.</summary>
public sealed class KillLogView : View
{
    const int MostLines = 3;

    /// <summary>Of the screen's width: up to what is told below the scores.</summary>
    const float MostWidth = 0.36f;

    static float Top => PlayerControls.IsForFingers ? 76 : 64;

    readonly List<KillLogItemView> lines = [];

    /// <summary>How much of the screen's width is taken, in its middle, by what lines must not lie on. Those that are too long for the rest aren't seen.</summary>
    public Func<float> WidthOfOthers { get; set; } = static () => 0;

    public static KillLogView Add(SceneObject parent)
    {
        SceneObject place = parent.AddElement("Kill feed", Rectangle.At(Corner.TopRight, Space.Screen, Top, 400, 100));
        var view = new KillLogView();
        for (int i = 0; i < MostLines; i++)
            view.lines.Add(KillLogItemView.Add(place));
        return place.Add(view);
    }

    public void AddKill(RelayPlayer killer, RelayPlayer? assistant, RelayPlayer victim, WeaponParameters weapon, bool headshot, bool penetrated)
    {
        KillLogItemView line = lines.Find(static l => !l.IsVisible) ?? lines[0];
        lines.Remove(line);
        lines.Add(line);
        line.SetKill(killer, assistant, victim, weapon, headshot, penetrated);
        line.Pass();
        Arrange();
        if (killer.IsLocal && killer != victim)
            line.ComeInLarge(Rectangle.Parent!.Width * MostWidth);
    }

    /// <summary>Lines move up when the oldest has gone.</summary>
    public override void Update(float seconds) => Arrange();

    void Arrange()
    {
        float top = 0, others = WidthOfOthers(), room = others == 0 ? float.PositiveInfinity : ((Rectangle.Parent!.Width - others) / 2) - Space.Screen - Space.Small;
        foreach (KillLogItemView line in lines)
        {
            if (!line.IsVisible)
                continue;
            bool hasRoom = line.Rectangle.Width <= room;
            line.Owner.GetOrAdd<CanvasGroup>().IsHidden = !hasRoom;
            line.MoveTo(new(0, -top));
            if (hasRoom)
                top += (KillLogItemView.Height * line.Rectangle.Scale.Y) + Space.Tight;
        }
    }
}
