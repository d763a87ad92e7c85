namespace Engine.Interface;

public partial class Element
{
    StyleValue[] values = StyleProperties.Defaults;

    public Style Style { get; }

    public ResolvedStyle Resolved => new(this);

    /// <summary>Whether the element is drawn and takes up space, provided that its parents are shown too.</summary>
    public bool IsShown
    {
        get => Resolved.Display == Display.Flex;
        set => Style.Display = value ? Display.Flex : Display.None;
    }

    /// <summary>
    /// Style sheets for this element and everything below it. Later sheets take precedence over earlier ones, and over those of parents.
    /// </summary>
    public List<StyleSheet>? Sheets { get; private set; }

    /// <summary>
    /// Declarations from the style attribute in the document. They override the style sheets and are overridden by values set in code.
    /// </summary>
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

    /// <summary>Returns a custom property of the style sheets, such as "--fill-color", or null if it isn't set.</summary>
    public string? FindVariable(string name) => Variables?.Find(name);

    /// <summary>Called after the style sheets have been applied again.</summary>
    protected virtual void OnStyled() { }

    internal void MarkStyle()
    {
        NeedsStyle = true;
        for (var above = Parent; above is { NeedsStyleBelow: false }; above = above.Parent)
            above.NeedsStyleBelow = true;
        Root?.MarkChanged();
    }

    /// <summary>Applies a value that was set in code.</summary>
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
