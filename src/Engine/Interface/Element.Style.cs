namespace Engine.Interface;

public partial class Element
{
    StyleValue[] values = StyleProperties.Defaults;

    public Style Style { get; }

    public ResolvedStyle Resolved => new(this);

    /// Sheets for this element and all below it. Later ones win, those of parents come first.
    public List<StyleSheet>? Sheets { get; private set; }

    /// What the document's style attribute says: above the sheets, below what code sets.
    internal Declaration[] WrittenStyle { get; set; } = [];

    internal Variables? Variables { get; set; }

    internal bool NeedsStyle { get; set; } = true;

    internal bool NeedsStyleBelow { get; set; }

    public ref readonly StyleValue this[StyleProperty property] => ref values[(int)property];

    public void AddSheet(StyleSheet sheet)
    {
        (Sheets ??= []).Add(sheet);
        MarkStyle();
    }

    /// A custom property of the sheets, such as "--fill-color"; null where none sets it.
    public string? FindVariable(string name) => Variables?.Find(name);

    /// The sheets have been applied anew.
    protected virtual void OnStyled() { }

    internal void MarkStyle()
    {
        NeedsStyle = true;
        for (var above = Parent; above is { NeedsStyleBelow: false }; above = above.Parent)
            above.NeedsStyleBelow = true;
        Root?.MarkChanged();
    }

    /// Code has set one value.
    internal void Change(StyleProperty property, in StyleValue value)
    {
        if (ReferenceEquals(values, StyleProperties.Defaults))
            values = [.. values];
        values[(int)property] = value;
        if ((int)property < StyleProperties.InheritedCount)
            MarkStyle();
        React(StyleProperties.Effects[(int)property]);
    }

    internal void Take(StyleValue[] newer)
    {
        if (ReferenceEquals(values, StyleProperties.Defaults))
            values = [.. values];
        var effect = StyleEffect.None;
        for (var i = 0; i < newer.Length; i++)
            if (newer[i] != values[i])
            {
                effect |= StyleProperties.Effects[i];
                values[i] = newer[i];
            }
        React(effect);
        OnStyled();
    }

    void React(StyleEffect effect)
    {
        if ((effect & StyleEffect.Layout) != 0)
            MarkLayout();
        if ((effect & StyleEffect.Paint) != 0)
            MarkPaint();
        Root?.MarkChanged();
    }
}
