using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>
/// One conversation as a single text that grows at both ends: older pages above, as the player scrolls there, and what is said now below.
/// </summary>
public sealed class ChatMessagesView : View
{
    const float LineGap = 10;
    const float ShadeOfInvite = 76;

    /// <summary>As many as the services take.</summary>
    const int MostLetters = 2000;

    /// <summary>Others' names; the player's own are in the accent colour.</summary>
    static readonly Color NameColor = Color.Hex(0x8FD3E0);

    /// <summary>By id, the oldest first. Each stands here once, however it came.</summary>
    readonly List<FriendChatMessage> messages = [];

    ChatMessagesToolbar toolbar = null!;
    LobbyInvitePanel lobbyInvitePanel = null!;
    ScrollArea scrollArea = null!;
    Rectangle air = null!;
    Text textArea = null!;
    TextField textField = null!;
    SceneObject progressIndicator = null!;
    SceneObject errorView = null!;
    DateTime? firstDate;   // null while no message stands here; what failed may stand here already
    DateTime? lastDate;
    int request;   // answers to older ones belong to another conversation
    bool isLoading;
    bool allLoaded;
    bool loadFailed;

    /// <summary>Null while no conversation is open.</summary>
    public ChatRow? Row { get; private set; }

    /// <summary>Gives the newest messages before one, or the newest of all: those before the message, as many at most.</summary>
    public required Func<ChatRow, FriendChatMessage?, Task<FriendChatMessage[]>> Load { get; init; }

    /// <summary>How many a whole page has. A shorter one is the last.</summary>
    public required int PageSize { get; init; }

    public required Action<ChatRow, string> Send { get; init; }

    public required Action<LobbyInvite, bool> AnswerInvite { get; init; }

    /// <summary>Escape was pressed with nothing in the field.</summary>
    public required Action Left { get; init; }

    public void Build(FriendActionListener listener)
    {
        const float barHeight = 64, fieldHeight = 48;
        Owner.AddImage("Bar", Rectangle.Along(Side.Top, barHeight), Shapes.Control, Color.Hex(0xCFE3F2, 0.07f));
        toolbar = ChatMessagesToolbar.Add(Owner, Rectangle.Along(Side.Top, barHeight), listener);
        scrollArea = Owner.AddScrollList("Messages", Rectangle.Fill(new Edges(20, fieldHeight + (2 * Space.Medium), Space.Medium, barHeight + Space.Medium)), 0);
        SceneObject column = scrollArea.Content!.Owner;
        air = column.AddElement("Air", Rectangle.Sized(0, 0)).Require<Rectangle>();
        textArea = column.AddText("Text", Rectangle.FittedHeight(), "", new TextStyle(16, FontWeight.Regular, 1.5f), null, Corner.TopLeft);
        (textArea.Wrap, textArea.ParagraphGap) = (true, LineGap);
        scrollArea.Changed += _ => OnScrolled();
        lobbyInvitePanel = LobbyInvitePanel.Add(Owner, Rectangle.Along(Side.Top, 64, ShadeOfInvite, Space.Medium));
        lobbyInvitePanel.Accepted = () => AnswerInvite(Row!.Invite!, true);
        lobbyInvitePanel.Rejected = () => AnswerInvite(Row!.Invite!, false);
        progressIndicator = Owner.AddProgress(Rectangle.Along(Side.Top, 56, barHeight));
        (errorView, Button retry) = Owner.AddRetry(Rectangle.Along(Side.Top, 104, barHeight + Space.Medium));
        retry.Clicked += LoadNextPage;
        textField = Owner.AddTextField("Field", Rectangle.Along(Side.Bottom, fieldHeight, Space.Medium, Space.Medium), static () => LocalizedTerms.Messages.WriteHint);
        textField.CharacterLimit = MostLetters;
        textField.EditingEnded += Submit;
        textField.EditingCanceled += () =>
        {
            if (textField.Value.Length == 0)
                Left();
        };
    }

    /// <param name="draft">What the player has written there and not sent.</param>
    public void ShowConversation(ChatRow row, string draft)
    {
        ArgumentNullException.ThrowIfNull(row);
        Show();
        bool isAnother = !row.Equals(Row);
        Row = row;
        if (isAnother)
        {
            Reload();
            textField.Value = draft;
            textField.Focus();
            textField.Select(draft.Length, draft.Length);
        }

        toolbar.ShowFriend(row.Friend);
        if (row.Invite is { } invite)
            lobbyInvitePanel.ShowInviter(invite);
        else
            lobbyInvitePanel.Hide();
    }

    /// <summary>Begins with the newest page.</summary>
    public void Reload()
    {
        request++;
        messages.Clear();
        ClearText();
        isLoading = allLoaded = loadFailed = false;
        LoadNextPage();
    }

    public void AppendMessage(FriendChatMessage message)
    {
        int place = messages.FindLastIndex(known => known.Id <= message.Id) + 1;
        if (place > 0 && messages[place - 1].Id == message.Id)
            return;
        bool isAtEnd = scrollArea.VerticalPosition < 0.01f || IsOwn(message);
        messages.Insert(place, message);
        if (place == messages.Count - 1)
            Append(message);
        else
            Rewrite();   // two who write in the same moment
        if (isAtEnd)
            ScrollToEnd();
    }

    /// <summary>Something that nobody said.</summary>
    public void AppendNotice(string text)
    {
        BeginLine(atStart: false);
        textArea.Append(text, Colors.DangerText);
        ScrollToEnd();
    }

    /// <summary>Gives back what couldn't be sent, unless the player has gone on writing.</summary>
    public void GiveBack(string text)
    {
        if (textField.Value.Length == 0)
            textField.Value = text;
    }

    /// <summary>Empties the field of something that has been sent after all.</summary>
    public void TakeBack(string text)
    {
        if (textField.Value == text)
            textField.Value = "";
    }

    /// <summary>The newest message's; 0 when nobody has said anything, and more than any when that isn't known yet.</summary>
    public long LastId => messages.Count > 0 ? messages[^1].Id : allLoaded ? 0 : long.MaxValue;

    /// <summary>What is written and not sent.</summary>
    public string Draft => textField.Value;

    public override void Hide()
    {
        request++;
        Row = null;
        messages.Clear();
        ClearText();
        textField.Value = "";
        toolbar.Hide();
        base.Hide();
    }

    /// <summary>A few lines stand at the lower end.</summary>
    public override void LateUpdate(float seconds)
    {
        float height = MathF.Max(0, scrollArea.Rectangle.Height - textArea.Rectangle.Height);
        if (height != air.Height)
            air.Height = height;
    }

    static bool IsOwn(FriendChatMessage message) => message.Sender is not { } sender || FoxieVorn.Instance?.IsOwnPlayer(sender) == true;

    static string HeaderOf(DateTime date) => DateText.DayHeaderText(date);

    void Submit(string text)
    {
        textField.Value = "";
        textField.Focus();
        if (!string.IsNullOrWhiteSpace(text))
            Send(Row!, text);
    }

    void OnScrolled()
    {
        if (!isLoading && !loadFailed && messages.Count > 0 && scrollArea.VerticalPosition > 0.999f)
            LoadNextPage();
    }

    void LoadNextPage()
    {
        if (allLoaded || isLoading || Row == null)
            return;
        (isLoading, loadFailed) = (true, false);
        errorView.Active = false;
        progressIndicator.Active = true;
        LoadPage(Row, request).Forget();
    }

    async Task LoadPage(ChatRow row, int number)
    {
        FriendChatMessage[]? page = null;
        try
        {
            page = await Load(row, messages.Count > 0 ? messages[0] : null);
        }
        catch (FoxieException)
        {
            // The view says so, and offers to try again.
        }

        if (number != request || !this.Exists())
            return;
        isLoading = false;
        progressIndicator.Active = false;
        loadFailed = errorView.Active = page == null;
        if (page != null)
            OnPageLoaded(page);
    }

    void OnPageLoaded(FriendChatMessage[] page)
    {
        bool isFirst = messages.Count == 0;
        float below = scrollArea.VerticalPosition * MathF.Max(0, scrollArea.Content!.Height - scrollArea.Rectangle.Height);
        foreach (FriendChatMessage message in page)
        {
            if (messages.Count > 0 && message.Id >= messages[0].Id)
                continue;   // it came by itself meanwhile
            messages.Insert(0, message);
            Prepend(message);
        }

        if (page.Length < PageSize)
        {
            allLoaded = true;
            if (firstDate is { } first)
                PrependHeader(first);
        }

        if (isFirst)
            ScrollToEnd();
        else
            scrollArea.VerticalPosition = below / MathF.Max(1, scrollArea.Content.Height - scrollArea.Rectangle.Height);
    }

    void ScrollToEnd()
    {
        LateUpdate(0);
        scrollArea.VerticalPosition = 0;
    }

    void ClearText()
    {
        textArea.Value = "";
        firstDate = lastDate = null;
    }

    void Rewrite()
    {
        ClearText();
        foreach (FriendChatMessage message in messages)
            Append(message);
    }

    void Append(FriendChatMessage message)
    {
        DateTime date = DateText.FromUnixMillis(message.Time);
        if (lastDate is { } last ? !DateText.IsSameDay(date, last) : allLoaded)
        {
            BeginLine(atStart: false);
            textArea.Append(HeaderOf(date), Colors.TextFaint);
        }

        firstDate ??= date;
        lastDate = date;
        BeginLine(atStart: false);
        var (name, color) = NameOf(message);
        textArea.Append($"{name}  ", color);
        textArea.Append($"{PlainText.Line(message.Text)}  ", null);
        textArea.Append(DateText.TimeOfDayText(date), Colors.TextFaint);
    }

    void Prepend(FriendChatMessage message)
    {
        DateTime date = DateText.FromUnixMillis(message.Time);
        if (firstDate is { } first && !DateText.IsSameDay(date, first))
            PrependHeader(first);
        firstDate = date;
        lastDate ??= date;
        BeginLine(atStart: true);
        var (name, color) = NameOf(message);
        textArea.Prepend(DateText.TimeOfDayText(date), Colors.TextFaint);
        textArea.Prepend($"{PlainText.Line(message.Text)}  ", null);
        textArea.Prepend($"{name}  ", color);
    }

    void PrependHeader(DateTime date)
    {
        BeginLine(atStart: true);
        textArea.Prepend(HeaderOf(date), Colors.TextFaint);
    }

    void BeginLine(bool atStart)
    {
        if (textArea.IsEmpty)
            return;
        if (atStart)
            textArea.Prepend("\n");
        else
            textArea.Append("\n");
    }

    static (string Name, Color Color) NameOf(FriendChatMessage message) =>
        IsOwn(message) ? (LocalizedTerms.Common.You, Colors.Accent) : (PlainText.Line(message.Sender!.Name), NameColor);
}
