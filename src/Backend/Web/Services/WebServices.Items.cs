namespace Quorvane.Backend.Web;

/// <summary>What players own, buy, open and make.</summary>
public sealed partial class WebServices
{
    void HandleItems()
    {
    }
}
