using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Controls;

/// <summary>Opens the menu, unless Escape closes something that lies above.</summary>
public sealed class PauseButton : HudButton, IBackHandler
{
    /// <summary>For so many seconds Escape still means a screen that has closed by itself.</summary>
    const float SecondsOfMistake = 0.6f;

    Text messagesCount = null!;
    double mistakenUntil;

    public static PauseButton Add(SceneObject parent)
    {
        SceneObject place = AddPlace(parent, "Pause", Icons.Pause, 0);
        return place.Add(new PauseButton { messagesCount = place.Children[0].AddCount("Messages", Rectangle.At(Corner.TopRight, -6, -6, 0, 0)) });
    }

    /// <summary>How many private messages are new.</summary>
    public void SetMessagesCount(int count)
    {
        messagesCount.Owner.Parent!.Active = count > 0;
        messagesCount.Write(count);
    }

    /// <summary>A screen has closed just when the player may have wanted to close it.</summary>
    public void ForgiveEscape() => mistakenUntil = World.Clock.Time + SecondsOfMistake;

    /// <summary>Another finger is steering: this one has slipped.</summary>
    protected override bool TakesFinger => World.Input.Touches.Length <= 1;

    void IBackHandler.OnBack()
    {
        if (World.Clock.Time < mistakenUntil)
            return;
        Press();
        Release();
    }
}
