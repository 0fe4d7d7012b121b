namespace Quorvane.Backend.Web;

/// <summary>What players sell each other.</summary>
public sealed partial class WebServices
{
    void HandleMarket()
    {
    }
}
