namespace Veyra.Base.Framework;

/// <summary>A reported event, with the player's data at that moment.</summary>
sealed record TraceEvent(string Content, string Time, IReadOnlyDictionary<string, string>? Attributes, TraceInfo Info)
{
    /// <summary>Returns the event as the flat list of texts that the server stores.</summary>
    internal Dictionary<string, string> ToFields()
    {
        var fields = Attributes == null ? [] : new Dictionary<string, string>(Attributes);
        Info.AddTo(fields);
        fields["ts"] = Time;
        fields["content"] = Content;
        return fields;
    }
}
