using System.Numerics;
using Raylib_cs;

namespace Quorvane.Engine;

/// <summary>Surroundings that stay as they are, see <see cref="Camera.KeepsSurroundings"/>.</summary>
sealed partial class WorldRenderer
{
    RenderTarget? kept;

    /// <summary>What the kept picture shows; null for a picture that is no longer true.</summary>
    Matrix4x4? keptView;

    /// <summary>A graphics card smooths edges, and has time enough.</summary>
    bool Keeps(CameraView view) => view.Camera.KeepsSurroundings && Functions.IsSoftware && smooth == null && !isCopied;

    bool HasKept(CameraView view)
    {
        if (!Keeps(view) || kept?.Width != graphics.Width || kept.Height != graphics.Height)
            keptView = null;
        return keptView == view.ToClip;
    }

    /// <summary>
    /// They are drawn into the window: for the pixels of another target, such a renderer would make all programs anew, and one more for the
    /// first copy within graphics memory, which is the processor's own.
    /// </summary>
    void Keep(BakedLevel level, CameraView view, int width, int height)
    {
        kept = Fit(kept, true, width, height, 1)!;
        Begin(view, width, height);
        DrawLevelInShadow(level, view);
        DrawNearLevel(level, view);
        DrawFarLevel(level, view);
        if (view.Camera.Background == null)
            DrawSky(view);
        Functions.CopyScreen(kept.Texture, width, height);
        keptView = view.ToClip;
    }

    /// <summary>Behind everything.</summary>
    void ShowKept()
    {
        Rlgl.DisableDepthMask();
        DrawScreen(kept!, null, 0);
        Rlgl.EnableDepthMask();
        Rlgl.DisableColorBlend();
        Rlgl.SetCullFace(GlNames.CullFront);
    }
}
