using Quorvane.Engine;
using Quorvane.Vorn.Player;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Friends;

/// <summary>A disc at a face: full for who is online, half for who is away, hollow for who isn't there.</summary>
public sealed class OnlineMark : View
{
    public Image? Disc { get; set; }

    public Image? Ring { get; set; }

    public void Show(OnlineStatus status)
    {
        bool isOnline = status is not (OnlineStatus.StateOffline or OnlineStatus.StateAway);
        Disc!.Enabled = status != OnlineStatus.StateOffline;
        Disc.Color = isOnline ? Colors.Good : Colors.TextSoft;
        Disc.Fill = isOnline ? FillMode.None : FillMode.FromLeft;
        Disc.FillAmount = isOnline ? 1 : 0.5f;
        Ring!.Enabled = !isOnline;
        Ring.Color = status == OnlineStatus.StateAway ? Colors.TextSoft : Colors.TextFaint;
    }
}
