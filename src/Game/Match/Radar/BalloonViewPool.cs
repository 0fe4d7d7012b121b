namespace Quorvane.Zandrove.Match;

/// <summary>Marks that come and go in every frame: their objects stay, only the pictures are switched.</summary>
public sealed class BalloonViewPool(BalloonView template, int capacity) : ViewPool<BalloonView>(template, capacity)
{
    protected override void Show(BalloonView view)
    {
        view.Show();
        view.Image.Enabled = true;
    }

    protected override void Hide(BalloonView view)
    {
        if (view.IsVisible)
            view.Image.Enabled = false;
    }
}
