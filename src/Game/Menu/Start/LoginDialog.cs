/*
 * Builds the sign-in form and turns it into one of three ways in: with the typed name and
 * password, with a new account, or as the player from before. Add lays out fields and buttons and
 * wires the clicks; Start fills in the name and picks the field to type in. UseNew and UseCurrent
 * both end in Leave, which hands the chosen call to the WelcomeController above, and that one
 * awaits it and loads the main scene.
 */
using Quorvane.Engine;
using Quorvane.Zandrove.Kit;
using Quorvane.Zandrove.Look;
using Quorvane.Zandrove.Websocket;

namespace Quorvane.Zandrove.Menu;

/// <summary>Where players say who they are, or go on without a password as the one whom the game has made up for them.</summary>
public sealed class LoginDialog : View
{
    const float Width = 400;
    const float Gap = 10;
    const int MostLetters = 64;

    static readonly TextStyle FieldStyle = new(20, FontWeight.SemiBold, 1.25f);
    static readonly TextStyle SignInStyle = new(24, FontWeight.Bold, 1.2f);

    TextField token = null!;
    TextField password = null!;
    /// <summary>
    /// Set by the first sign-in that gets through and not reset here, so a second click or an ended
    /// field starts no other.
    /// </summary>
    bool isLeaving;

    public static LoginDialog Add(SceneObject parent)
    {
        SceneObject screen = parent.AddElement("Login", Rectangle.Fill());
        screen.AddTitlePicture();
        SceneObject column = screen.AddElement("Column", Rectangle.At(Corner.TopLeft, TitlePicture.Margin, 268, Width, 300));
        var dialog = new LoginDialog
        {
            token = AddField(column, "Token", 0, LocalizedTerms.Account.NameHint),
            password = AddField(column, "Password", 70, LocalizedTerms.Account.PasswordHint),
        };
        dialog.password.HidesLetters = true;
        (dialog.token.Next, dialog.password.Next) = (dialog.password, dialog.token);
        ButtonEx signIn = column.AddButton("UseNew", Rectangle.Along(Side.Top, 68, 146), static () => LocalizedTerms.Account.SignIn, ButtonLook.Primary);
        signIn.Text!.Style = SignInStyle;
        signIn.Clicked += () => dialog.UseNew(makesAccount: false);

        // (400 − 10) / 2 = 195: two such buttons, one from each side, leave just the gap between
        // them.
        const float half = (Width - Gap) / 2;
        ButtonEx current = column.AddButton("UseCurrent", Rectangle.At(Corner.TopLeft, 0, 246, half, 52), "");
        current.Clicked += dialog.UseCurrent;
        NameEarlierPlayer(current);
        // With a page set, the button only opens it and this dialog stays. With an empty one, it
        // makes the account from the two fields, which must then be filled in.
        string page = VornSettings.Instance.AccountPage;
        ButtonEx create = column.AddButton(
            "Redirect", Rectangle.At(Corner.TopRight, 0, 246, half, 52), static () => LocalizedTerms.Account.NewAccount, null, page.Length > 0 ? Icons.Globe : null);
        create.Clicked += page.Length > 0 ? () => WebPages.Open(page) : () => dialog.UseNew(makesAccount: true);
        return screen.Add(dialog);
    }

    public override void Start()
    {
        token.EditingEnded += _ => password.Focus();
        password.EditingEnded += _ => UseNew(makesAccount: false);
        // Must come before Focus, which goes by this value: a known name leads on to the password,
        // an empty one to the name.
        token.Value = FoxieVorn.Instance?.TypedName ?? "";
        Focus();
    }

    /// <summary>Lets the player write what is missing.</summary>
    public void Focus() => (string.IsNullOrWhiteSpace(token.Value) ? token : password).Focus();

    static TextField AddField(SceneObject column, string name, float top, string hint)
    {
        // Fields are 60 high, so tops of 0 and 70 leave 10 between them.
        TextField field = column.AddTextField(name, Rectangle.Along(Side.Top, 60, top), hint);
        field.CharacterLimit = MostLetters;
        field.Owner.Get<Image>()!.Color = Colors.Sunken.WithAlpha(0.72f);
        field.Content!.Style = field.Placeholder!.Style = FieldStyle;
        return field;
    }

    /// <summary>So that nobody wonders as whom they go on. Somebody new has no name yet.</summary>
    static void NameEarlierPlayer(ButtonEx button)
    {
        SceneObject words = button.Owner.AddElement("Words", Rectangle.Fill(new Edges(Space.Small, 0)));
        words.Add(new VerticalLayout { Alignment = Corner.Center });
        words.AddText("Caption", Rectangle.FittedHeight(), static () => LocalizedTerms.Account.UseStored, TextStyles.Button, null, Corner.Center);
        if (FoxieVorn.Instance?.EarlierPlayer is { Length: > 0 } name)
            words.AddText("Player", Rectangle.FittedHeight(), name, TextStyles.Caption, Colors.TextSoft, Corner.Center).Overflow = TextOverflow.Dots;
    }

    /// <param name="makesAccount">Otherwise a typing mistake would begin anew, and all would seem lost.</param>
    void UseNew(bool makesAccount)
    {
        // Blanks alone count as missing, but what passes is handed on untrimmed. Closing the
        // message leads to the name if that is blank, otherwise to the password.
        if (string.IsNullOrWhiteSpace(token.Value) || string.IsNullOrWhiteSpace(password.Value))
            Dialogs.ShowError(LocalizedTerms.Account.MissingTitle, LocalizedTerms.Account.MissingCredentials, Icons.Key, onClose: Focus);
        else
            Leave(services => services.SignIn(token.Value, password.Value, makesAccount));
    }

    void UseCurrent() => Leave(static services => services.ContinueAsBefore());

    void Leave(Func<FoxieVorn, Task> signIn)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        // Needs a WelcomeController on an object above. Nobody awaits the task here, so the click
        // returns while the sign-in still runs.
        Owner.GetAbove<WelcomeController>()!.LoadMainScene(signIn).Forget();
    }
}
