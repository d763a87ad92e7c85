using System.Net;

namespace Veyra.Protocol;

/// <summary>
/// Limits the number of connections. If there is no room, the oldest connection that hasn't logged in is closed. Thread-safe.
/// </summary>
public sealed class Visitors(int most = int.MaxValue, int mostOfOneAddress = int.MaxValue, int mostStrangersOfOneAddress = int.MaxValue)
{
    /// <summary>All connections in the order of their arrival.</summary>
    readonly List<Visitor> all = [];

    /// <summary>
    /// Admits a connection, or returns null if there is no room. <paramref name="leave"/> is called if it has to make room for another one
    /// later.
    /// </summary>
    public Visitor? Admit(IPEndPoint from, System.Action leave)
    {
        var visitor = new Visitor(from, leave);
        Visitor? other = null;
        lock (all)
        {
            var neighbours = all.Where(known => known.House.Equals(visitor.House)).ToArray();
            var isHouseFull = neighbours.Length >= mostOfOneAddress
                || neighbours.Count(static known => known.IsStranger) >= mostStrangersOfOneAddress;
            if (isHouseFull || all.Count >= most)
            {
                other = (isHouseFull ? neighbours : all.AsEnumerable()).FirstOrDefault(static known => known.IsStranger);
                if (other == null)
                    return null;
                all.Remove(other);
            }
            all.Add(visitor);
        }
        other?.Leave();
        return visitor;
    }

    /// <summary>Marks a connection as known, so that it no longer has to make room.</summary>
    public void Know(EndPoint? from)
    {
        lock (all)
            if (all.FindLast(visitor => visitor.From.Equals(from)) is { } visitor)
                visitor.IsStranger = false;
    }

    public void Forget(Visitor visitor)
    {
        lock (all)
            all.Remove(visitor);
    }
}
