using Quorvane.Engine;

namespace Quorvane.Zandrove.Match;

/// <summary>Explains the game over everything else on its canvas. It can be closed when there was time to read it.</summary>
public sealed class TutorialView : View
{
    const float SecondsToRead = 12.5f;

    public required Button CloseButton { get; init; }

    public override void OnCreated()
    {
        CloseButton.Clicked += Close;
        CloseButton.Owner.Active = false;
        Owner.SiblingIndex = int.MaxValue;
        StartRoutine(OfferClosing());
    }

    public void Close() => World.Destroy(Owner);

    IEnumerator<Wait> OfferClosing()
    {
        yield return Wait.Seconds(SecondsToRead);
        CloseButton.Owner.Active = true;
    }
}
