namespace Quorvane.Zandrove.Websocket;

/// <summary>Where the server has players' pictures, beside the socket.</summary>
public static class PicturePath
{
    public const string Folder = "/pictures/";
}
