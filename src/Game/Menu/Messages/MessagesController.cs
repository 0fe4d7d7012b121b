/*
 * Runs the messages screen: a list of conversations on the left and the chosen one on the right.
 * Opening it subscribes to the services and starts Reload, which fetches the list and selects the
 * pending friend or the conversation already open. Selecting a row hands it to messagesView, which
 * calls back here to load pages, send texts and answer invitations. Incoming messages and friend
 * updates change the rows without a new fetch. Drafts and sends without an answer are kept by the
 * partner's id, so they outlast closing the screen.
 */
using Quorvane.Engine;
using Quorvane.Vorn;
using Quorvane.Vorn.Friends;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Match;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Friends;

/// <summary>Conversations with friends, over whatever place or match is open. In a match it is made when somebody first opens it.</summary>
public sealed class MessagesController : TabController<MessagesController>, FriendActionListener
{
    /// <summary>
    /// The view and both requests in LoadPage take this same number, so they agree on what a full
    /// page is.
    /// </summary>
    const int PageSize = 20;

    static readonly Logger Log = Logger.Create(typeof(MessagesController));

    /// <summary>By the partner's id: what was written to them and not sent.</summary>
    readonly Dictionary<string, string> drafts = [];

    /// <summary>By the partner's id: what may have been sent or not, and the last message before it.</summary>
    readonly Dictionary<string, (string Text, long LastId)> unanswered = [];

    ChatScrollView chatScrollView = null!;
    ChatMessagesView messagesView = null!;
    TextView emptyMessagesView = null!;
    SceneObject progressIndicator = null!;
    SceneObject errorView = null!;
    /// <summary>
    /// Number of the latest Reload. OnHide raises it too, so an answer that arrives after closing
    /// is dropped.
    /// </summary>
    int request;

    /// <summary>Set it, then open the screen: it begins with their conversation.</summary>
    public Friend? PendingFriend { get; set; }

    public override bool IsOverlay => true;

    /// <summary>Only the server counts what is new.</summary>
    public override int NotificationCount => FoxieVorn.Instance?.CountNews() ?? 0;

    /// <summary>
    /// Comes from messagesView, not from the list, so it holds even while the list's items are
    /// being replaced.
    /// </summary>
    ChatRow? SelectedRow => messagesView.Row;

    public static MessagesController Add(SceneObject parent)
    {
        const float left = Space.MenuLeft, top = 24, width = 940, listWidth = 324, gap = 12;
        MessagesController screen = parent.AddScreen(new MessagesController());
        screen.Owner.Add(new Image { Color = Colors.Shade.WithAlpha(0.6f) });

        // As wide as there is room, but not wider than the lines are read well.
        SceneObject room = screen.Owner.AddElement("Room", Rectangle.Fill(new Edges(left, top, top, top)));
        SceneObject panel = room.AddElement("Panel", Rectangle.Along(Side.Left, width));
        panel.Add(new Image { Sprite = Shapes.Panel, Color = Color.Hex(0x0F1A26) });
        panel.Add(new AtMostAsWideAsParent { Width = width });

        SceneObject list = panel.AddElement("List", Rectangle.Fill(new Edges(gap, gap, 0, gap)));
        // Fixed width at the left edge, stretched in height: the size of -2 * gap leaves 12 free
        // above and below.
        Rectangle place = list.Require<Rectangle>();
        (place.AnchorMax, place.Pivot, place.SizeDelta, place.Position) = (new(0, 1), new(0, 0.5f), new(listWidth + Space.Small, -2 * gap), new(gap, 0));
        screen.chatScrollView = ChatScrollView.Add(list, Rectangle.Fill());
        screen.progressIndicator = list.AddProgress(Rectangle.Fill());
        (screen.errorView, Button retry) = list.AddRetry(Rectangle.Fill());
        retry.Clicked += () => screen.Reload().Forget();

        // The left inset is 324 + 2 * 12 = 348: the list's width with a gap on either side of it.
        SceneObject conversation = panel.AddElement("Conversation", Rectangle.Fill(new Edges(listWidth + (2 * gap), gap, gap, gap)));
        conversation.Add(new Image { Sprite = Shapes.Control, Color = Color.Hex(0xCFE3F2, 0.05f) });
        screen.emptyMessagesView = conversation.AddEmptyView(Icons.Message);
        SceneObject talk = conversation.AddElement("Talk", Rectangle.Fill());
        screen.messagesView = talk.Add(new ChatMessagesView
        {
            Load = screen.LoadPage,
            PageSize = PageSize,
            Send = (row, text) => screen.SendMessage(row, text).Forget(),
            AnswerInvite = (invite, accepts) => screen.Answer(invite, accepts).Forget(),
            Left = screen.Close,
        });
        screen.messagesView.Build(screen);
        conversation.AddEscape("Close", Rectangle.At(Corner.TopRight, Space.Large, 21, 0, 0)).CloseAction = screen.Close;
        return screen;
    }

    /// <summary>The menu has one. In a match it is made now, above its screens.</summary>
    public static MessagesController Require() => Instance ?? World.Current.FindComponent<MatchOverlays>()!.RequireMessages();

    /// <summary>
    /// The subscription made here lasts until OnDestroyed, unlike those of OnShow, so the
    /// notification count also changes while the screen is closed.
    /// </summary>
    public override void Init()
    {
        base.Init();
        chatScrollView.ItemSelected = SelectConversation;
        if (FoxieVorn.Instance is { } services)
            services.ProfileChanged.Add(RaiseNotificationCountChanged);
    }

    public override void OnDestroyed()
    {
        base.OnDestroyed();
        FoxieVorn.Instance?.ProfileChanged.Remove(RaiseNotificationCountChanged);
    }

    /// <summary>
    /// The friend is set before Open, because OnShow starts the Reload that reads and clears it.
    /// </summary>
    public void OpenConversation(Friend friend)
    {
        PendingFriend = friend;
        Open();
    }

    /// <summary>Opens the list alone when the player isn't a friend.</summary>
    public void OpenConversationWithId(string playerId)
    {
        PendingFriend = FoxieVorn.Instance?.FindFriend(playerId);
        Open();
    }

    /// <summary>Whatever they send now is seen already.</summary>
    public bool IsConversationOpenWith(string playerId) => IsOpen && (PendingFriend ?? SelectedRow?.Friend)?.Id == playerId;

    void FriendActionListener.OnActionExecuted(FriendAction action, Friend friend)
    {
        // Joining closes the screen in any case; inviting a friend closes it only if the player is
        // in a lobby by then.
        if (action == FriendAction.JoinGameOrLobby || (action == FriendAction.InviteFriendToLobby && FoxieVorn.Instance is { IsInLobby: true }))
            Close();
    }

    protected override void OnShow()
    {
        KeepDraft();   // somebody else's conversation may be open
        messagesView.Hide();
        emptyMessagesView.SetText(LocalizedTerms.Messages.NoConversation);
        emptyMessagesView.Show();
        if (FoxieVorn.Instance is not { } services)
            return;

        // Opened again while it is open: see TabController.
        services.ChatMessageReceived.Remove(OnMessageReceived);
        // Taking a handler off before adding it keeps it registered once. Registered twice, one
        // new message would raise the unread count by 2.
        services.ChatMessageReceived.Add(OnMessageReceived);
        services.ProfileChanged.Remove(RefreshInvitations);
        services.ProfileChanged.Add(RefreshInvitations);
        services.FriendUpdated.Remove(OnFriendUpdated);
        services.FriendUpdated.Add(OnFriendUpdated);
        services.LoggedIn.Remove(OnLoggedIn);
        services.LoggedIn.Add(OnLoggedIn);
        Reload().Forget();
    }

    protected override void OnHide()
    {
        if (FoxieVorn.Instance is { } services)
        {
            services.ChatMessageReceived.Remove(OnMessageReceived);
            services.ProfileChanged.Remove(RefreshInvitations);
            services.FriendUpdated.Remove(OnFriendUpdated);
            services.LoggedIn.Remove(OnLoggedIn);
        }

        request++;
        // Has to come before Hide, as it reads the row and the text from messagesView.
        KeepDraft();
        messagesView.Hide();
        chatScrollView.SetItems([]);
        PendingFriend = null;
    }

    /// <summary>
    /// Fetches the conversations, adds inviters and restores the selection. In rows, null means
    /// that the request failed and an empty list that there are no conversations, which lead to the
    /// retry view and the hint on how to begin.
    /// </summary>
    async Task Reload()
    {
        int number = ++request;
        errorView.Active = false;
        // The progress shows only over an empty list; rows already there stay visible while new
        // ones load.
        progressIndicator.Active = chatScrollView.Items.Count == 0;
        chatScrollView.Owner.GetOrAdd<CanvasGroup>().IsHidden = progressIndicator.Active;   // it would say that there is nothing
        List<ChatRow>? rows = null;
        try
        {
            rows = [.. (await FoxieVorn.Instance!.GetConversations()).Select(static conversation => new ChatRow(conversation))];
        }
        catch (FoxieException e)
        {
            Log.Warning(e.Message);
        }

        // Another Reload or a close may have happened during the wait. If this was number 1 and
        // request is now 2, the newer call takes care of the views.
        if (number != request || !this.Exists())
            return;
        progressIndicator.Active = false;
        chatScrollView.Owner.Require<CanvasGroup>().IsHidden = false;
        errorView.Active = rows == null;
        if (rows == null)
            return;

        AddInviters(rows);

        // Who is written to first may have no conversation yet.
        ChatRow? open = PendingFriend is { } friend ? new ChatRow(new ChatUser(friend, "", 0, 0)) : SelectedRow;
        // Only a pending friend is moved to the top; a conversation that was merely open keeps its
        // place.
        if (open != null && PendingFriend != null)
        {
            // Rows are equal by the friend's id, so this finds the loaded row with its last
            // message and count, and falls back to the empty one. Remove does nothing if the row
            // isn't in the list.
            open = rows.Find(open.Equals) ?? open;
            rows.Remove(open);
            rows.Insert(0, open);
        }

        PendingFriend = null;
        chatScrollView.SetItems(rows);
        chatScrollView.EmptyText = LocalizedTerms.Messages.NobodyYet;
        emptyMessagesView.SetText(rows.Count == 0 ? LocalizedTerms.Messages.HowToBegin : LocalizedTerms.Messages.NoConversation);
        // Looked up after the move, so a pending friend is at 0. An open conversation missing from
        // the new list gives -1, and nothing is selected.
        if (open != null && rows.IndexOf(open) is var place and >= 0)
            chatScrollView.SelectIndex(place);
    }

    /// <summary>An invitation waits here also if the two have never written to each other.</summary>
    static void AddInviters(List<ChatRow> rows)
    {
        // Each new inviter goes to the front, so of two, the later one in Invitations ends up
        // first. Inviters who have a row keep it where it is.
        foreach (LobbyInvite invite in FoxieVorn.Instance!.Invitations)
        {
            if (!rows.Exists(row => row.Friend.Id == invite.Player.Id))
                rows.Insert(0, new ChatRow(new ChatUser(invite.Player, "", 0, 0)));
        }
    }

    void SelectConversation(ChatRow row)
    {
        // Must run before ShowConversation, while SelectedRow is still the conversation being
        // left.
        KeepDraft();
        emptyMessagesView.Hide();
        row.Conversation.UnreadCount = 0;   // the services know it as soon as they have sent the newest page
        messagesView.ShowConversation(row, drafts.GetValueOrDefault(row.Friend.Id, ""));
        // Draws the row again without its unread messages; a waiting invitation still counts as 1.
        chatScrollView.RefreshItem(row);
    }

    void KeepDraft()
    {
        // An empty text is stored too, which replaces an older draft once the player has cleared
        // the field.
        if (SelectedRow is { } row)
            drafts[row.Friend.Id] = messagesView.Draft;
    }

    /// <summary>
    /// Without a message to start from, this gets the newest page and also settles a send that had
    /// no answer. Otherwise it gets the page before that message.
    /// </summary>
    async Task<FriendChatMessage[]> LoadPage(ChatRow row, FriendChatMessage? before)
    {
        if (before != null)
            return await FoxieVorn.Instance!.GetMessagesBefore(row.Friend.Id, before.Id, PageSize);
        FriendChatMessage[] newest = await FoxieVorn.Instance!.GetMessages(row.Friend.Id, 0, PageSize);
        if (this.Exists())
            TakeBackWhatWasSent(row, newest);
        return newest;
    }

    /// <summary>Nobody should send it twice.</summary>
    void TakeBackWhatWasSent(ChatRow row, FriendChatMessage[] newest)
    {
        string partner = row.Friend.Id;
        // Remove takes the entry out whether or not a match follows, so it is checked against one
        // page only. With LastId 40, the player's own message 41 with the same text is a match,
        // but 39 is older than the attempt and is not.
        if (!unanswered.Remove(partner, out var sent)
            || !Array.Exists(newest, message => message.Id > sent.LastId && message.Sender?.Id != partner && message.Text == sent.Text))
        {
            return;
        }

        if (row.Equals(SelectedRow))
            messagesView.TakeBack(sent.Text);
        // A draft that differs from the sent text is a new one and stays.
        if (drafts.GetValueOrDefault(partner) == sent.Text)
            drafts.Remove(partner);
    }

    /// <summary>
    /// Sends a text and, on failure, gives it back to the player. The conversation may be changed
    /// or the screen closed during the wait, so both are checked again afterwards.
    /// </summary>
    async Task SendMessage(ChatRow row, string text)
    {
        string? failure = null;
        bool isAnswered = true;
        // Read before the wait, since messages that arrive meanwhile may raise it, and the sent
        // one would then no longer count as newer.
        long lastId = messagesView.LastId;
        try
        {
            FriendChatMessage sent = await FoxieVorn.Instance!.SendPrivateMessage(row.Friend.Id, text);
            if (this.Exists() && IsOpen)
                TakeMessage(row.Friend, sent, isNew: false);
        }
        catch (FoxieException e)
        {
            failure = ServiceErrorPresenter.TextOf(e);
            // Without a reason the service gave no verdict, so the message may have arrived after
            // all.
            isAnswered = e.Reason != null;
        }

        if (failure == null || !this.Exists())
            return;
        // The text returns to the input field if the conversation is still open; otherwise it
        // becomes the draft, unless another one has been written.
        if (row.Equals(SelectedRow))
        {
            messagesView.AppendNotice(LocalizedTerms.Messages.NotSent.With(failure));
            messagesView.GiveBack(text);
        }
        else if (string.IsNullOrEmpty(drafts.GetValueOrDefault(row.Friend.Id)))
        {
            drafts[row.Friend.Id] = text;
        }

        if (isAnswered)
            return;
        // LoadPage compares this with the newest page and takes the text back if it is found
        // there. TryAdd leaves an earlier entry for the partner in place.
        unanswered.TryAdd(row.Friend.Id, (text, lastId));

        // With a broken line, the next log-in does it.
        if (row.Equals(SelectedRow) && FoxieVorn.Instance is { IsConnected: true })
            messagesView.Reload();
    }

    void OnMessageReceived(FriendChatMessage message)
    {
        // A message for the open conversation isn't counted as new here, so the server has to be
        // told by MarkRead, or its own count would go on including it.
        bool isSeen = IsConversationOpenWith(message.Sender!.Id);
        TakeMessage(message.Sender, message, isNew: !isSeen);
        if (isSeen)
            FoxieVorn.Instance!.MarkRead(message.Sender.Id).Forget();
    }

    /// <summary>The conversation goes to the top of the list, with what was said last.</summary>
    void TakeMessage(Friend partner, FriendChatMessage message, bool isNew)
    {
        // Compared by id, so a message for another conversation changes only the list.
        if (SelectedRow?.Friend.Id == partner.Id)
            messagesView.AppendMessage(message);
        List<ChatRow> rows = [.. chatScrollView.Items];
        ChatRow? known = rows.Find(row => row.Friend.Id == partner.Id);
        // With 2 unread, a new message makes 3, while a sent or seen one leaves 2. A partner
        // without a row starts from 0.
        int unread = (known?.Conversation.UnreadCount ?? 0) + (isNew ? 1 : 0);
        var row = new ChatRow(new ChatUser(partner, message.Text, message.Time, unread));
        if (known != null)
            rows.Remove(known);
        rows.Insert(0, row);
        ShowRows(rows);
    }

    /// <summary>Keeps the open conversation marked.</summary>
    void ShowRows(IEnumerable<ChatRow> rows)
    {
        // The rows may be new objects, but IndexOf still finds the open one, as equality goes by
        // the friend's id.
        chatScrollView.UpdateItems(rows);
        if (SelectedRow is { } open)
            chatScrollView.SelectIndex(chatScrollView.Items.ToList().IndexOf(open));
    }

    void RefreshInvitations()
    {
        List<ChatRow> rows = [.. chatScrollView.Items];
        // While the list is loading or has failed, inviters are left out; a successful Reload adds
        // them itself. Rows are only added here, so one whose invitation is gone stays until the
        // list is next fetched.
        if (!progressIndicator.Active && !errorView.Active)
            AddInviters(rows);
        ShowRows(rows);
        if (SelectedRow is { } row)
            messagesView.ShowConversation(row, "");
    }

    /// <summary>They have come or gone, play something else, or have another name.</summary>
    void OnFriendUpdated(Friend friend)
    {
        // Only this friend's row is replaced; With keeps its last message, time and unread count.
        if (chatScrollView.Items.Any(IsTheirs))
            ShowRows(chatScrollView.Items.Select(row => IsTheirs(row) ? row.With(friend) : row));
        // messagesView holds its own row, so changing the list doesn't reach it.
        if (SelectedRow is { } open && IsTheirs(open))
            messagesView.ShowConversation(open.With(friend), "");

        bool IsTheirs(ChatRow row) => row.Friend.Id == friend.Id;
    }

    /// <summary>Whatever was said while the line was broken.</summary>
    void OnLoggedIn()
    {
        // The open conversation and the list are fetched separately: the first brings the missed
        // messages, the second the rows and their counts.
        if (SelectedRow != null)
            messagesView.Reload();
        Reload().Forget();
    }

    /// <summary>
    /// Declining leaves the screen open. Accepting closes it only if the player really is in the
    /// lobby of this invitation afterwards, so a join that didn't succeed keeps the conversation in
    /// view.
    /// </summary>
    async Task Answer(LobbyInvite invite, bool accepts)
    {
        if (!accepts)
        {
            await LobbyActions.RejectInvite(invite.LobbyId);
            return;
        }

        await LobbyActions.AcceptInvite(invite.LobbyId);
        if (this.Exists() && IsOpen && FoxieVorn.Instance is { IsInLobby: true } services && services.GetLobby()!.Id == invite.LobbyId)
            Close();
    }
}
