namespace Veyra.Play.Map;

/// <summary>Moves marks that would cover others to the nearest free place around theirs, so that each can be seen and clicked.</summary>
public sealed partial class MapPanel
{
    /// <summary>Distance between the middles of two marks, in canvas pixels.</summary>
    const float MarkSize = 42;

    /// <summary>Number of rings of <see cref="MarkSize"/> around a place in which marks are put.</summary>
    const int Rings = 3;

    readonly List<Vector2> marksSeen = [];

    void SpreadMarks()
    {
        marksSeen.Clear();
        foreach (var legend in legendWidgets)
        {
            if (legend.LegendInfo is not { IsArea: false, bindEntity: false, sourceType: not MapLegendType.Player })
                continue;
            var place = legend.MapPos * -curScale;
            legend.Aside = FindRoom(place);
            marksSeen.Add(place + legend.Aside);
        }
    }

    /// <summary>Returns the shortest way from a place to a free one, upwards if there are several, or zero if there is none.</summary>
    Vector2 FindRoom(Vector2 place)
    {
        for (var ring = 0; ring <= Rings; ring++)
            for (var i = 0; i < Math.Max(6 * ring, 1); i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / Math.Max(6 * ring, 1));
                var aside = new Vector2(sin, -cos) * (ring * MarkSize);
                if (HasRoom(place + aside))
                    return aside;
            }
        return default;
    }

    bool HasRoom(Vector2 place)
    {
        const float slack = 1;
        foreach (var other in marksSeen)
            if (Vector2.DistanceSquared(other, place) < (MarkSize - slack) * (MarkSize - slack))
                return false;
        return true;
    }
}
