/*
 * Gives typed access to the attributes of one XML tag and reports faults with the tag's line. The
 * typed readers share one path that finds the text, parses it and falls back to the caller's
 * default. Each lookup also records the name, so the check for unknown attributes must run after
 * the control has read its own; otherwise valid ones would be reported.
 */
using System.Xml.Linq;
using System.Xml;

namespace Engine.Interface;

/// <summary>Reads the attributes of an XML tag. Invalid values and attributes that no control has read are reported as errors.</summary>
public sealed class Attributes
{
    readonly XElement tag;
    readonly HashSet<string> asked = [];
    readonly Action<int, string>? report;

    internal Attributes(XElement tag, Action<int, string>? report)
    {
        this.tag = tag;
        this.report = report;
    }

    public string Text(string name, string absent = "") => Find(name) ?? absent;

    public float Number(string name, float absent = 0) => Read<float>(name, absent, "a number", StyleReader.TryNumber);

    public int Whole(string name, int absent = 0) => Read<int>(name, absent, "a whole number", int.TryParse);

    public bool Flag(string name, bool absent = false) => Read<bool>(name, absent, "true or false", bool.TryParse);

    public Color Color(string name, Color absent) => Read<Color>(name, absent, "a colour", StyleReader.TryColor);

    public T Choice<T>(string name, T absent) where T : struct, Enum =>
        Read<T>(name, absent, string.Join(", ", Enum.GetNames<T>()),
            static (string text, out T value) => Enum.TryParse(text, ignoreCase: true, out value));

    internal void ReportUnknown()
    {
        foreach (var attribute in tag.Attributes())
            if (!asked.Contains(attribute.Name.LocalName))
                Report($"{tag.Name.LocalName} has no attribute '{attribute.Name.LocalName}'");
    }

    internal void Report(string fault) => report?.Invoke(LineOf(tag), fault);

    /// <summary>
    /// The number is only there because the document is parsed with LoadOptions.SetLineInfo;
    /// without it this would be 0.
    /// </summary>
    internal static int LineOf(XObject node) => ((IXmlLineInfo)node).LineNumber;

    delegate bool Reader<T>(string text, out T value);

    /// <summary>
    /// A missing attribute gives the default silently, an unreadable one also reports:
    /// Whole("size", 3) on size="abc" reports that it is not a whole number and returns 3.
    /// </summary>
    T Read<T>(string name, T absent, string kind, Reader<T> read)
    {
        if (Find(name) is not { } text)
            return absent;
        if (read(text, out var value))
            return value;
        Report($"{name}=\"{text}\" is not {kind}");
        return absent;
    }

    string? Find(string name)
    {
        asked.Add(name);
        return tag.Attribute(name)?.Value;
    }
}
