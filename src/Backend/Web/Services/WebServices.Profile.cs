using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>The player's own name and picture, and the medals that long play and help earn.</summary>
public sealed partial class WebServices
{
    void HandleProfile()
    {
        door.Handle(FoxieTypes.Rename, (client, request) => Done(services.Players.Rename(client.PlayerId, request.Text("name"))));
        door.Handle(FoxieTypes.SetPicture, (client, request) => Done(services.Players.SetAvatar(client.PlayerId, request.Bytes("picture"))));
        door.Handle(FoxieTypes.ClaimMedal, (client, _) => Answer(services.Rewards.ClaimMedal(client.PlayerId)));
        door.Handle(FoxieTypes.ClaimAssistanceMedal, (client, _) => Answer(services.Rewards.ClaimAssistanceMedal(client.PlayerId)));
    }
}
