using Quorvane.Engine;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Settings.Controls;

namespace Quorvane.Zandrove.Controls;

/// <summary>Four arms of two bars and a point, each with a dark rim, so that they are seen on any ground.</summary>
public sealed class CrosshairImage : Graphic
{
    const float Thickness = 3;

    /// <summary>Even, so that it lies exactly where shots go. Alone it has to be found without the arms.</summary>
    const float PointSize = 2, LonePointSize = 4;

    const float ArmLength = 8;
    const float FiringLength = 3;

    /// <summary>A sharp edge, and a soft one around it: on sunlit walls a thin line alone was lost.</summary>
    const float Rim = 1, Halo = 2;

    static readonly Color RimColor = Colors.Night, HaloColor = Colors.Night.WithAlpha(0.55f);

    SightStyle style;
    float spread = 8;
    float recoil;
    bool showsArms = true;

    public SightStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>From the middle to the inner end of the arms, in canvas units.</summary>
    public float Spread
    {
        get => spread;
        set => Set(ref spread, value);
    }

    /// <summary>The same for the small bars at the ends of the arms, which leave them while the gun kicks. They never lie inside of the arms.</summary>
    public float Recoil
    {
        get => recoil;
        set => Set(ref recoil, value);
    }

    /// <summary>False leaves only the point.</summary>
    public bool ShowsArms
    {
        get => showsArms;
        set => Set(ref showsArms, value);
    }

    protected override void Paint(Painter painter)
    {
        Color shown = ShownColor with { R = 255, G = 255, B = 255 };
        Draw(painter, HaloColor * shown, Halo);
        Draw(painter, RimColor * shown, Rim);
        Draw(painter, ShownColor, 0);
    }

    void Draw(Painter painter, Color color, float rim)
    {
        if (showsArms && style != SightStyle.Point)
        {
            DrawArms(painter, color, spread, ArmLength, rim);
            if (style == SightStyle.DefaultDynamic)
                DrawArms(painter, color, Math.Max(spread, recoil) + ArmLength, FiringLength, rim);
        }

        if (style == SightStyle.ClassicStatic)
            return;
        float size = (style == SightStyle.Point ? LonePointSize : PointSize) + (2 * rim);
        painter.Fill(new Area(-size / 2, -size / 2, size, size), color);
    }

    static void DrawArms(Painter painter, Color color, float from, float length, float rim)
    {
        float near = from - rim, far = length + (2 * rim);
        float side = -(Thickness / 2) - rim, width = Thickness + (2 * rim);
        painter.Fill(new Area(side, near, width, far), color);
        painter.Fill(new Area(side, -near - far, width, far), color);
        painter.Fill(new Area(near, side, far, width), color);
        painter.Fill(new Area(-near - far, side, far, width), color);
    }
}
