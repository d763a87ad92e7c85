using System.Net;

namespace Veyra.Protocol;

/// Who is connected, so that strangers take nobody's place. When there is no room, whoever has been a stranger for longest
/// makes some. Any thread may ask.
public sealed class Visitors(int most = int.MaxValue, int mostOfOneAddress = int.MaxValue, int mostStrangersOfOneAddress = int.MaxValue)
{
    /// In the order of their arrival.
    readonly List<Visitor> all = [];

    /// Null when there is no room. `leave` is called when he must make some.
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

    /// He has shown that he may stay.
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
