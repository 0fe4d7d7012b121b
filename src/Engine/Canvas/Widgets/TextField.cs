using System.Numerics;

namespace Quorvane.Engine;

/// <summary>
/// One line that the player writes. With the focus it owns the keyboard. Editing ends with Enter; a click elsewhere or
/// Escape only takes the focus away.
/// </summary>
public class TextField : Selectable, IBeginDrag, IAnimated
{
    const float BlinkSeconds = 0.5f;
    const char HiddenLetter = '•';

    string value = "";
    int caret;
    int anchor;
    float blink;
    Text? content;
    TextFieldMarks? marks;

    /// <summary>Enter was pressed. The field has lost the focus by then and may be given it again.</summary>
    public event Action<string>? EditingEnded;

    /// <summary>Escape was pressed. The field has lost the focus by then, and the key's release takes nobody back.</summary>
    public event Action? EditingCanceled;

    /// <summary>The text changed, by the player or by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Shows the text. It lies inside this field, which should have a mask.</summary>
    public Text? Content
    {
        get => content;
        set
        {
            content = value;
            Show();
        }
    }

    /// <summary>Shown while the field is empty.</summary>
    public Text? Placeholder { get; set; }

    /// <summary>Shown while the player writes into this field.</summary>
    public Graphic? FocusEdge { get; set; }

    /// <summary>To which Tab leads, if there is one.</summary>
    public TextField? Next { get; set; }

    /// <summary>Most letters that fit; 0 is no limit.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>For passwords: others may look on, and nothing can be copied out of it.</summary>
    public bool HidesLetters { get; set; }

    public Color SelectionColor { get; set; } = new(90, 160, 255, 110);

    public string Value
    {
        get => value;
        set => Change(value ?? "", (value ?? "").Length);
    }

    public bool IsFocused => IsAttached && World.Canvases.FocusedField == this;

    /// <summary>The letter before which the caret stands.</summary>
    public int Caret => caret;

    public string Selection => value[SelectionStart..SelectionEnd];

    internal int SelectionStart => Math.Min(caret, anchor);

    internal int SelectionEnd => Math.Max(caret, anchor);

    internal bool ShowsCaret => IsFocused && blink < BlinkSeconds;

    public override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    public override void OnDisabled()
    {
        Unfocus();
        base.OnDisabled();
    }

    /// <summary>Gives the keyboard to this field, with everything selected.</summary>
    public void Focus()
    {
        if (!Interactable || !IsRunning)
            return;
        if (!IsFocused)
            World.Canvases.FocusedField?.Unfocus();
        World.Canvases.FocusedField = this;
        Select(0, value.Length);
        World.Canvases.Run(this);
    }

    public void Unfocus()
    {
        if (!IsFocused)
            return;
        World.Canvases.FocusedField = null;
        anchor = caret;
        Show();
    }

    public override void OnPointerDown(PointerData pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsFocused)
            Focus();
        if (!IsFocused)
            return;
        int at = LetterAt(pointer.Position);
        Select(IsShifted ? anchor : at, at);
    }

    public void OnBeginDrag(PointerData pointer) => Select(LetterAt(pointer.PressPosition), LetterAt(pointer.Position));

    public void OnDrag(PointerData pointer) => Select(anchor, LetterAt(pointer.Position));

    /// <summary>Selects letters; the caret stands at the second place.</summary>
    public void Select(int from, int to)
    {
        anchor = Math.Clamp(from, 0, value.Length);
        caret = Math.Clamp(to, 0, value.Length);
        blink = 0;
        Show();
    }

    /// <summary>Handles the keys of this frame.</summary>
    internal void TakeKeys()
    {
        Input input = World.Input;
        bool isCommand = input.IsHeld(Key.LeftControl) || input.IsHeld(Key.RightControl) || input.IsHeld(Key.LeftSuper);
        if (isCommand)
            TakeCommand(input);

        // Shortcuts type nothing: what was typed in their frame came after them.
        if (input.Typed.Length > 0)
            Write(input.Typed);
        if (input.Prints(Key.Left))
            MoveCaret(isCommand ? WordStart(-1) : !IsShifted && caret != anchor ? SelectionStart : Before(caret));
        if (input.Prints(Key.Right))
            MoveCaret(isCommand ? WordStart(1) : !IsShifted && caret != anchor ? SelectionEnd : After(caret));
        if (input.Prints(Key.Home))
            MoveCaret(0);
        if (input.Prints(Key.End))
            MoveCaret(value.Length);
        if (input.Prints(Key.Backspace))
            Remove(isCommand ? WordStart(-1) : Before(caret));
        if (input.Prints(Key.Delete))
            Remove(isCommand ? WordStart(1) : After(caret));
        if (input.Prints(Key.Tab) && Next.Exists())
            Next.Focus();
        if (input.Prints(Key.Escape))
        {
            Unfocus();
            EditingCanceled?.Invoke();
        }
        else if (input.Prints(Key.Enter) || input.Prints(Key.KeypadEnter))
        {
            Unfocus();
            EditingEnded?.Invoke(value);
        }
    }

    bool IAnimated.Animate(float seconds)
    {
        if (!IsFocused)
            return false;
        bool before = ShowsCaret;
        blink = (blink + seconds) % (2 * BlinkSeconds);
        if (before != ShowsCaret)
            MarkChanged();
        return true;
    }

    bool IsShifted => World.Input.IsHeld(Key.LeftShift) || World.Input.IsHeld(Key.RightShift);

    void TakeCommand(Input input)
    {
        if (input.Prints(Key.A))
            Select(0, value.Length);
        if (input.Prints(Key.C) || input.Prints(Key.X))
        {
            if (caret != anchor && !HidesLetters)
                input.Clipboard = Selection;
            if (input.Prints(Key.X))
                Write("");
        }

        if (input.Prints(Key.V))
            Write(input.Clipboard);
    }

    /// <summary>Replaces the selection. Line breaks and other control letters are left out, and what exceeds the limit.</summary>
    void Write(ReadOnlySpan<char> text)
    {
        int room = CharacterLimit == 0 ? int.MaxValue : CharacterLimit - (value.Length - (SelectionEnd - SelectionStart));
        var letters = new List<char>(text.Length);
        for (int i = 0; i < text.Length && letters.Count < room; i++)
        {
            if (char.IsControl(text[i]))
                continue;

            // Half of a pair is no letter.
            if (char.IsHighSurrogate(text[i]) && letters.Count + 2 > room)
                break;
            letters.Add(text[i]);
        }

        string written = new([.. letters]);
        Change(value[..SelectionStart] + written + value[SelectionEnd..], SelectionStart + written.Length);
    }

    void Remove(int to)
    {
        if (caret == anchor)
            anchor = to;
        Write("");
    }

    void Change(string to, int newCaret)
    {
        if (CharacterLimit > 0 && to.Length > CharacterLimit)
            to = to[..CharacterLimit];
        bool isNew = to != value;
        value = to;
        caret = anchor = Math.Min(newCaret, value.Length);
        blink = 0;
        Show();
        if (isNew)
            Changed?.Invoke(value);
    }

    void MoveCaret(int to) => Select(IsShifted ? anchor : to, to);

    int Before(int at) => at <= 0 ? 0 : at > 1 && char.IsLowSurrogate(value[at - 1]) ? at - 2 : at - 1;

    int After(int at) => at >= value.Length ? value.Length : at + 1 < value.Length && char.IsHighSurrogate(value[at]) ? at + 2 : at + 1;

    int WordStart(int direction)
    {
        int at = caret;
        if (direction < 0)
        {
            while (at > 0 && value[at - 1] == ' ')
                at--;
            while (at > 0 && value[at - 1] != ' ')
                at--;
            return at;
        }

        while (at < value.Length && value[at] != ' ')
            at++;
        while (at < value.Length && value[at] == ' ')
            at++;
        return at;
    }

    int LetterAt(Vector2 screenPoint)
    {
        if (content == null)
            return value.Length;
        Area area = content.Rectangle.Area;
        return content.LetterAt(content.Rectangle.FromScreen(screenPoint).X - area.X);
    }

    /// <summary>Brings text, placeholder and marks up to date, and the caret into view.</summary>
    void Show()
    {
        if (FocusEdge != null)
            FocusEdge.Enabled = IsFocused;
        if (content == null)
            return;
        content.Value = HidesLetters ? new string(HiddenLetter, value.Length) : value;
        if (Placeholder != null)
            Placeholder.Enabled = value.Length == 0;
        if (!IsAttached || !IsRunning)
            return;
        if (!marks.Exists())
            marks = content.Owner.Add(new TextFieldMarks(this, content));

        // The text is moved within the room that it has in its parent.
        Rectangle rectangle = content.Rectangle;
        float room = rectangle.Width;
        float at = content.PenAt(caret);
        float shift = rectangle.Position.X;
        if (at + shift > room)
            shift = room - at;
        if (at + shift < 0)
            shift = -at;
        if (!IsFocused || content.NaturalWidth <= room)
            shift = 0;
        rectangle.Position = rectangle.Position with { X = shift };
        MarkChanged();
    }
}

/// <summary>The caret and the selection of a text field.</summary>
sealed class TextFieldMarks : Graphic
{
    readonly TextField? field;
    readonly Text? text;

    /// <summary>For clones: a cloned field makes its own marks.</summary>
    public TextFieldMarks()
    {
    }

    public TextFieldMarks(TextField field, Text text)
    {
        this.field = field;
        this.text = text;
        TakesPointer = false;
    }

    protected internal override void Paint(Painter painter)
    {
        if (field == null || text == null)
            return;
        Area area = Rectangle.Area;
        float height = text.LineHeight;
        float bottom = area.Center.Y - (height / 2);
        if (field.SelectionStart != field.SelectionEnd)
        {
            float from = text.PenAt(field.SelectionStart), to = text.PenAt(field.SelectionEnd);
            painter.Fill(new Area(area.X + from, bottom, to - from, height), field.SelectionColor);
        }

        if (field.ShowsCaret)
            painter.Fill(new Area(area.X + text.PenAt(field.Caret), bottom, 1.5f, height), text.Color);
    }
}
