using System.Net;

namespace Veyra.Protocol;

/// A connection that has been let in.
public sealed class Visitor(IPEndPoint from, System.Action leave)
{
    internal IPEndPoint From => from;

    internal bool IsStranger { get; set; } = true;

    internal void Leave() => leave();
}
