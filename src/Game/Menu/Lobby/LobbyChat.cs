using Quorvane.Engine;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>What the members say, and what happens to the lobby, as one text that grows.</summary>
public sealed class LobbyChat : View
{
    /// <summary>The services take no more.</summary>
    const int MostLetters = 500;

    /// <summary>Then the older half goes: a lobby may last all evening, and all of it is written anew after each match.</summary>
    const int MostLines = 200;

    static readonly Color NameColor = Color.Hex(0x8FD3E0);

    /// <summary>It outlives the menu: whoever comes back from a match reads on.</summary>
    static readonly Slot<Talk> Last = new(static () => new Talk("", []));

    ScrollArea area = null!;
    Rectangle air = null!;
    Text text = null!;
    TextField field = null!;

    public Action<string>? SendRequested { get; set; }

    public static LobbyChat Add(SceneObject parent)
    {
        SceneObject item = parent.AddElement("Chat", Rectangle.Fill());
        ScrollArea area = item.AddScrollList("Lines", Rectangle.Fill(new Edges(Space.Large, 60, Space.Small, 10)), 0);
        SceneObject column = area.Content!.Owner;
        var chat = new LobbyChat
        {
            area = area,
            air = column.AddElement("Air", Rectangle.Sized(0, 0)).Require<Rectangle>(),
            text = column.AddText("Text", Rectangle.FittedHeight(), "", TextStyles.Body with { LineHeight = 1.6f }, null, Corner.TopLeft),
            field = item.AddTextField("Field", Rectangle.Along(Side.Bottom, Space.Control, 10, 10), static () => LocalizedTerms.Lobby.ChatHint),
        };
        chat.text.Wrap = true;
        chat.field.CharacterLimit = MostLetters;
        chat.field.EditingEnded += chat.Submit;
        return item.Add(chat);
    }

    /// <returns>False when it is another lobby's talk than the last, which begins now.</returns>
    public bool GoOn(string lobbyId)
    {
        bool goesOn = Last.Value!.LobbyId == lobbyId;
        if (!goesOn)
            Last.Value = new Talk(lobbyId, []);
        WriteAll();
        return goesOn;
    }

    public void AddMessage(Friend sender, string message)
    {
        bool isOwn = FoxieVorn.Instance?.IsOwnPlayer(sender) == true;
        AddLine(
            ($"{(isOwn ? LocalizedTerms.Common.You : PlainText.Line(sender.Name))}  ", isOwn ? Colors.Accent : NameColor),
            (PlainText.Line(message), null));
    }

    /// <summary>Something that happened to the lobby, or a hint.</summary>
    public void AddEvent(string line) => AddLine((PlainText.Line(line), Colors.TextSoft));

    public void AddError(string line) => AddLine((PlainText.Line(line), Colors.DangerText));

    /// <summary>Gives back what couldn't be sent, unless the player has gone on writing.</summary>
    public void GiveBack(string typed)
    {
        if (field.Value.Length == 0)
            field.Value = typed;
    }

    /// <summary>A few lines stand at the lower end.</summary>
    public override void LateUpdate(float seconds)
    {
        float height = MathF.Max(0, area.Rectangle.Height - text.Rectangle.Height);
        if (height != air.Height)
            air.Height = height;
    }

    void AddLine(params (string Letters, Color? Color)[] line)
    {
        List<(string Letters, Color? Color)[]> lines = Last.Value!.Lines;
        lines.Add(line);
        if (lines.Count > MostLines)
        {
            lines.RemoveRange(0, MostLines / 2);
            WriteAll();
            return;
        }

        Write(line);
        ShowEnd();
    }

    void WriteAll()
    {
        text.Value = "";
        Last.Value!.Lines.ForEach(Write);
        ShowEnd();
    }

    void Write((string Letters, Color? Color)[] line)
    {
        if (!text.IsEmpty)
            text.Append("\n");
        foreach ((string letters, Color? color) in line)
            text.Append(letters, color);
    }

    void ShowEnd()
    {
        LateUpdate(0);
        area.VerticalPosition = 0;
    }

    void Submit(string typed)
    {
        field.Value = "";
        field.Focus();
        if (!string.IsNullOrWhiteSpace(typed))
            SendRequested?.Invoke(typed);
    }

    sealed record Talk(string LobbyId, List<(string Letters, Color? Color)[]> Lines);
}
