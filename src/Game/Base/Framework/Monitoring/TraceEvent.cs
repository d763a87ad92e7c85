namespace Veyra.Base.Framework;

/// One thing that has happened, with who played at that moment.
sealed record TraceEvent(string Content, string Time, IReadOnlyDictionary<string, string>? Attributes, TraceInfo Info)
{
    /// A flat list of texts, as the server keeps it.
    internal Dictionary<string, string> ToFields()
    {
        var fields = Attributes == null ? [] : new Dictionary<string, string>(Attributes);
        Info.AddTo(fields);
        fields["ts"] = Time;
        fields["content"] = Content;
        return fields;
    }
}
