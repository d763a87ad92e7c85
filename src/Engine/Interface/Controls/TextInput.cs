/*
 * Edits the text that a TextField owns and draws its selection and caret. Typed input arrives in
 * Type and pointer input in Press and Drag; both move the caret or, for typed input, call Replace,
 * which assigns field.Value. The field then calls Renew, which limits the caret and anchor to the
 * new text and refreshes the display. Caret and anchor are indexes into field.Value, whereas the
 * displayed text also contains the composition.
 */
using System.Globalization;
using Engine.Input;
using Engine.Platform;

namespace Engine.Interface;

/// <summary>Shows and edits the text of a <see cref="TextField"/>, with caret, selection and text that is being composed.</summary>
public sealed class TextInput : TextElement, ITyped
{
    static readonly Color selectionColor = new(1, 0.7f, 0.14f, 0.35f);
    /// <summary>
    /// Shared by all inputs, so Paint sets its colour before each rectangle.
    /// </summary>
    static readonly SkiaSharp.SKPaint paint = new();

    readonly TextField field;
    readonly Element caretMark = new() { Name = "caret", Picking = Picking.Ignore };
    /// <summary>
    /// The end of the selection that stays put while the caret moves. The selection is empty when
    /// both are equal.
    /// </summary>
    int anchor;
    /// <summary>
    /// Text still being composed. It is displayed at the caret but isn't part of field.Value until
    /// a Text input arrives.
    /// </summary>
    string composition = "";
    double lastMove;

    internal TextInput(TextField field)
    {
        this.field = field;
        caretMark.AddClass("text-field__caret");
        caretMark.Style.Position = Position.Absolute;
        caretMark.IsShown = false;
        Add(caretMark);
        On<PointerMoveEvent>(Drag);
        On<FocusInEvent>(_ => ShowCaret());
        On<FocusOutEvent>(_ => EndTyping());
        On<GeometryChangedEvent>(_ => ShowCaret());
    }

    public int Caret { get; private set; }

    public bool IsEmpty => this.field.Value.Length + composition.Length == 0;

    protected internal override bool HasOwnSize => true;

    protected internal override bool IsPainted => true;

    /// <summary>Null, because the painting has several colours: those of the text and of the selection.</summary>
    protected internal override Color? PaintedColor => null;

    /// <summary>Returns the size of the text, but at least the height of one line.</summary>
    protected internal override Vector2 MeasureOwn(float width) => Vector2.Max(base.MeasureOwn(width), new Vector2(1, Lines.LineHeight));

    public void Type(in InputEvent input)
    {
        // While a composition is open, keys are ignored here, so Backspace or an arrow key doesn't
        // also change the stored text.
        if (input.Kind == InputKind.Composition)
        {
            composition = input.Text ?? "";
            Renew();
        }
        else if (input.Kind == InputKind.Text)
        {
            // Cleared before Replace, whose Renew would otherwise display the composition next to
            // the final text.
            composition = "";
            Replace(input.Text ?? "");
        }
        else if (composition.Length == 0)
            Press(input.Key);
    }

    internal void SelectAll()
    {
        anchor = 0;
        Caret = field.Value.Length;
        Renew();
    }

    internal void MoveCaret(int to, bool keepsSelection)
    {
        Caret = Math.Clamp(to, 0, field.Value.Length);
        if (!keepsSelection)
            anchor = Caret;
        // Restarts the blinking, so the caret is in its visible half second right after a move.
        lastMove = Time.UnscaledNow;
        Renew();
    }

    /// <summary>Updates the display after the text, selection or composition has changed.</summary>
    internal void Renew()
    {
        var text = field.Value;
        // The field may have received a shorter text. An index beyond its end would make the
        // Insert below throw.
        Caret = Math.Min(Caret, text.Length);
        anchor = Math.Min(anchor, text.Length);
        ShowText(composition.Length == 0 ? text : text.Insert(Caret, composition), notify: false);
        MarkPaint();
        ShowCaret();
    }

    /// <summary>Shows the caret for half of each second.</summary>
    internal void Blink() =>
        caretMark.Style.Visibility = (Time.UnscaledNow - lastMove) % 1 < 0.5 ? Visibility.Visible : Visibility.Hidden;

    internal void Press(PointerDownEvent e)
    {
        field.Focus();
        // Focus does nothing if the field isn't focusable; the press then neither captures the
        // pointer nor moves the caret.
        if (!field.IsFocused)
            return;
        Pointers.Capture(e.PointerId, this);
        MoveCaret(LetterAt(e.Position), keepsSelection: false);
    }

    protected internal override void Paint(Painter painter)
    {
        var (start, end) = Selection;
        if (composition.Length > 0)
        {
            // Renew inserted the composition at the caret, so this range is marked instead of the
            // selection.
            start = Caret;
            end = Caret + composition.Length;
        }
        if (start != end && field.IsFocused)
        {
            var area = TextArea;
            for (var i = 0; i < Lines.Lines.Count; i++)
            {
                var line = Lines.Lines[i];
                // Converts indexes of the whole text into indexes of line.Text and limits them to
                // this line. If First is 10, Start 0 and End 8, a selection from 6 to 13 gives 0
                // to 3.
                var from = Math.Clamp(start - line.First + line.Start, line.Start, line.End);
                var to = Math.Clamp(end - line.First + line.Start, line.Start, line.End);
                if (from == to)
                    continue;
                var left = area.X + line.Text.WidthOf(line.Start, from);
                var top = area.Y + i * Lines.LineHeight;
                // Text that is being composed is underlined. Selected text gets a coloured background.
                var height = composition.Length > 0 ? 2 : Lines.LineHeight;
                paint.Color = (composition.Length > 0 ? this[StyleProperty.Color].Color : selectionColor).ToSkia();
                painter.Canvas.DrawRect(left, top + Lines.LineHeight - height, line.Text.WidthOf(from, to), height, paint);
            }
        }
        // Comes last, so that the text lies on top of the selection's background.
        base.Paint(painter);
    }

    (int Start, int End) Selection => (Math.Min(anchor, Caret), Math.Max(anchor, Caret));

    void Press(Key key)
    {
        var isShift = Interface.Focus.IsShiftDown;
        var isControl = Interface.Focus.IsControlDown;
        var (start, end) = Selection;
        switch (key)
        {
            case Key.Left:
                // Without Shift, an existing selection collapses to its left end instead of moving
                // the caret by a character.
                MoveCaret(start != end && !isShift ? start : Before(Caret), isShift);
                break;
            case Key.Right:
                MoveCaret(start != end && !isShift ? end : After(Caret), isShift);
                break;
            case Key.Home:
                MoveCaret(0, isShift);
                break;
            case Key.End:
                MoveCaret(field.Value.Length, isShift);
                break;
            case Key.Backspace:
                // With nothing selected, the previous character is selected first, so that Replace
                // removes it. At index 0 the range stays empty.
                if (start == end)
                    anchor = Before(Caret);
                Replace("");
                break;
            case Key.Delete:
                if (start == end)
                    anchor = After(Caret);
                Replace("");
                break;
            case Key.Enter or Key.NumpadEnter when field.IsMultiline:
                Replace("\n");
                break;
            case Key.Enter or Key.NumpadEnter:
                // Marks the key as handled, because the field may close while it is still held.
                Devices.Take(key);
                field.Submit();
                break;
            case Key.A when isControl:
                SelectAll();
                break;
            case Key.C or Key.X when isControl && start != end:
                Clipboard.Text = field.Value[start..end];
                if (key == Key.X)
                    Replace("");
                break;
            case Key.V when isControl:
                Replace(Clipboard.Text);
                break;
        }
    }

    /// <summary>Replaces the selection with a text.</summary>
    void Replace(string text)
    {
        var (start, end) = Selection;
        if (field.MaxLength > 0)
        {
            // The selected chars are about to go, so they count as free: with a limit of 10, 9
            // chars and 2 of them selected, 3 new chars fit.
            var room = Math.Max(field.MaxLength - field.Value.Length + end - start, 0);
            text = text.Length > room ? text[..(room > 0 && char.IsHighSurrogate(text[room - 1]) ? room - 1 : room)] : text;
        }
        // The caret is placed by counting from the end, because the field may change the inserted
        // text. Pasting "x\r\ny" over the "b" of "abcd" in a single-line field gives "ax ycd"; 2
        // chars lie behind, so the caret lands at 4, after the "y".
        var behind = field.Value.Length - end;
        field.Value = string.Concat(field.Value.AsSpan(0, start), text, field.Value.AsSpan(end));
        MoveCaret(field.Value.Length - behind, keepsSelection: false);
    }

    void EndTyping()
    {
        // Losing the focus discards an unfinished composition and collapses the selection to the
        // caret.
        composition = "";
        anchor = Caret;
        Renew();
        caretMark.IsShown = false;
    }

    void Drag(PointerMoveEvent e)
    {
        if (Pointers.Holds(e.PointerId, this))
            MoveCaret(LetterAt(e.Position), keepsSelection: true);
    }

    void ShowCaret()
    {
        if (!field.IsFocused || float.IsNaN(Box.Width))
            return;
        // The caret is shown behind the composed text, so this is an index into the displayed
        // text.
        var at = Caret + composition.Length;
        var area = TextArea;
        var row = 0;
        // Finds the last line that starts at or before the index. An index equal to the First of a
        // line belongs to that line, not to the end of the previous one.
        while (row + 1 < Lines.Lines.Count && Lines.Lines[row + 1].First <= at)
            row++;
        var x = area.X;
        if (Lines.Lines.Count > 0 && Lines.Lines[row] is var line)
            x += line.Text.WidthOf(line.Start, Math.Clamp(at - line.First + line.Start, line.Start, line.End));
        caretMark.IsShown = true;
        caretMark.Style.Width = 2;
        caretMark.Style.Height = Lines.LineHeight;
        caretMark.Style.Left = x;
        caretMark.Style.Top = area.Y + row * Lines.LineHeight;
        // Shifts a long line to the left, so that the caret stays inside the field.
        var room = field.InnerBox.Width;
        // Aligns the right edge of the 2 units wide caret with the field's inner edge: for a room
        // of 100 and x at 130, the shift is -32.
        var shift = field.IsMultiline || x + 2 <= room ? 0 : room - x - 2;
        Style.Translate = new Vector2(shift, 0);
        Interface.Focus.TellPlace();
    }

    int LetterAt(Vector2 onCanvas)
    {
        if (Lines.Lines.Count == 0)
            return 0;
        var point = FromRoot(onCanvas);
        var area = TextArea;
        // Points above or below the text count as the first or last line, so a drag may leave the
        // field.
        var line = Lines.Lines[Math.Clamp((int)((point.Y - area.Y) / Lines.LineHeight), 0, Lines.Lines.Count - 1)];
        return line.First + line.Text.LetterAt(point.X - area.X, line.Start, line.End) - line.Start;
    }

    /// <summary>Returns the index after the next character. A character may consist of several chars.</summary>
    int After(int at) => at >= field.Value.Length ? at : at + StringInfo.GetNextTextElementLength(field.Value, at);

    int Before(int at)
    {
        // Walks from the start of the text, because After only measures forwards. For "a" and a
        // character of two chars, Before(3) passes 0 and 1 and returns 1, and Before(0) returns 0.
        var start = 0;
        for (var next = 0; next < at; next = After(next))
            start = next;
        return start;
    }
}
