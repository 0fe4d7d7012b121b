using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Controls;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;

namespace Quorvane.Zandrove.Match;

/// <summary>What is said on one channel, the newest below, and the field to say something there.</summary>
sealed class ChatLines : View
{
    const int MostLines = 40;
    const float LineGap = 12;

    /// <summary>The services take more.</summary>
    const int MostLetters = 200;

    readonly List<ChatLine> lines = [];
    ScrollArea area = null!;
    TextField field = null!;

    /// <summary>Above the first line, so that few lines stand at the lower end.</summary>
    Rectangle air = null!;

    /// <summary>Kept, because the room's chat doesn't exist while a lost line is mended.</summary>
    ChatManager? source;

    bool toAll = true;

    /// <summary>What all players read, or only the own side.</summary>
    public bool ToAll
    {
        get => toAll;
        set
        {
            toAll = value;
            Reload();
        }
    }

    /// <summary>Escape was pressed while writing, or Enter with nothing written.</summary>
    public Action? Left { get; set; }

    string Hint => toAll ? LocalizedTerms.Chat.ToAll : LocalizedTerms.Chat.ToTeam;

    public static ChatLines Add(SceneObject parent, Rectangle place)
    {
        SceneObject owner = parent.AddElement("Conversation", place);
        ScrollArea area = owner.AddScrollList("Messages", Rectangle.Fill(new Edges(Space.Medium, Space.Control + Space.Medium, 0, 0)), LineGap);
        SceneObject column = area.Content!.Owner;
        TextField field = owner.AddTextField("Field", Rectangle.Along(Side.Bottom, Space.Control));
        field.CharacterLimit = MostLetters;
        var view = new ChatLines { area = area, field = field, air = column.AddElement("Air", Rectangle.Sized(0, 0)).Get<Rectangle>()! };
        for (int i = 0; i < MostLines; i++)
            view.lines.Add(new ChatLine(column));
        field.Placeholder!.Follow(() => view.Hint);
        field.EditingEnded += text => view.Submit(text).Forget();
        field.EditingCanceled += () => view.Left?.Invoke();
        return owner.Add(view);
    }

    /// <summary>Puts the caret behind what is written already.</summary>
    public void Write()
    {
        field.Focus();
        field.Select(field.Value.Length, field.Value.Length);
    }

    public void AppendErrorLine(string text) => Append("", default, text, Colors.DangerText);

    public override void OnEnabled() => Reload();

    public override void OnDisabled() => ListenTo(null);

    /// <summary>Begins anew with what the chat has kept.</summary>
    public void Reload()
    {
        if (!IsRunning)
            return;
        field.Placeholder!.Value = Hint;
        foreach (ChatLine line in lines)
            line.Place.Active = false;
        ListenTo(ChatManager.Exists ? ChatManager.Instance : null);
        foreach (ChatMessage message in (toAll ? source?.AllMessages : source?.TeamMessages) ?? [])
            Append(message);
    }

    void ListenTo(ChatManager? chat)
    {
        if (source != null)
            source.MessageReceived -= OnMessageReceived;
        source = chat;
        if (source != null)
            source.MessageReceived += OnMessageReceived;
    }

    void OnMessageReceived(RelayPlayer sender, string text, bool saidToAll)
    {
        if (saidToAll == toAll)
            Append(new ChatMessage(sender.NickName, sender.GetTeam(), text));
    }

    void Append(ChatMessage message)
    {
        Color side = message.Team.NameColor();
        Append(SideLook.ShortName(message.SenderName), side, RichTextStripper.StripLine(message.Text), toAll ? Colors.Text : side);
    }

    /// <summary>Whoever reads older lines stays there.</summary>
    void Append(string speaker, Color nameColor, string text, Color color)
    {
        bool isAtEnd = air.Height > 0 || area.VerticalPosition < 0.01f;
        ChatLine line = lines.Find(static line => !line.Place.Active) ?? lines[0];
        lines.Remove(line);
        lines.Add(line);
        line.Place.SiblingIndex = lines.Count;
        line.Write(speaker, nameColor, text, color);
        air.Height = 0;
        air.Height = Math.Max(0, area.Rectangle.Height - area.Content!.Height);
        if (isAtEnd)
            area.VerticalPosition = 0;
    }

    /// <summary>A message that the services don't take goes back into the field.</summary>
    async Task Submit(string text)
    {
        if (string.IsNullOrWhiteSpace(text) && Left != null)
        {
            Left();
            return;
        }

        field.Focus();
        if (string.IsNullOrWhiteSpace(text))
            return;
        field.Value = "";
        string? problem = source == null ? LocalizedTerms.Chat.NotConnected : await (toAll ? source.SendAllMessage(text) : source.SendTeamMessage(text));
        if (problem == null || !this.Exists())
            return;
        if (field.Value.Length == 0)
            field.Value = text;
        AppendErrorLine(problem);
    }
}
