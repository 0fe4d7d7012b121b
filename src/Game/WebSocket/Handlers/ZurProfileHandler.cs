namespace Quorvane.Zandrove.Websocket.Handlers;

/// <summary>Changes of the profile that nobody needs to hear of.</summary>
sealed class ZurProfileHandler(FoxieVorn services) : ZurHandler
{
    public override void Handle(string method, FoxieMessage message)
    {
        if (method == "update")
            services.Profile.Merge(message);
    }
}
