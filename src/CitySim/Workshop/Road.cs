namespace CitySim.Workshop;

/// <summary>A road along a line between two ends. "Forward" is the direction of the line.</summary>
sealed class Road(RoadSegmentCreator settings, int segment, List<Vector2> line, float height, float endHeight)
{
    internal RoadSegmentCreator Settings => settings;

    internal int Segment => segment;

    internal List<Vector2> Line { get; private set; } = line;

    internal int Forward => settings.LaneCount;

    internal int Backward => settings.IsOneWay ? 0 : settings.BackwardLaneCount < 0 ? settings.LaneCount : settings.BackwardLaneCount;

    /// <summary>Returns the number of lanes that lead out of the road at one of its ends, and into it.</summary>
    internal (int Out, int In) LanesAt(bool isLast) => !isLast && settings.RoadSegmentType == RoadSegmentType.MergeStraightRoad
        ? (settings.SubLaneCount, settings.SubLaneCount) : isLast ? (Forward, Backward) : (Backward, Forward);

    /// <summary>Whether this part of the road is a queue. It has no parking places.</summary>
    internal bool IsQueue { get; private init; }

    internal End? First { get; set; }

    internal End? Last { get; set; }

    internal float Length => Line.Zip(Line.Skip(1), Vector2.Distance).Sum();

    internal End? EndAt(bool isLast) => isLast ? Last : First;

    internal Vector3 TipAt(bool isLast) => isLast ? new(Line[^1].X, endHeight, Line[^1].Y) : new(Line[0].X, height, Line[0].Y);

    /// <summary>Returns the direction from an end into the road.</summary>
    internal Vector2 InwardAt(bool isLast) => Vector2.Normalize(isLast ? Line[^2] - Line[^1] : Line[1] - Line[0]);

    internal void Join(bool isLast, End end)
    {
        end.Road = this;
        // Cars enter a one-way road only at its beginning and leave it only at its end.
        if (Backward == 0)
            (end.In, end.Out) = isLast ? (end.In, 0) : (0, end.Out);
        if (isLast)
            Last = end;
        else
            First = end;
    }

    /// <summary>Splits off the first part of the road, where cars queue until they may enter the rest.</summary>
    internal (Road Queue, Road Beyond) Split(float metres)
    {
        const float near = 0.5f;
        var place = At(metres).Place;
        var cut = new Vector2(place.X, place.Z);
        List<Vector2> before = [], after = [cut];
        var at = 0f;
        for (var i = 0; i < Line.Count; i++)
        {
            at += i == 0 ? 0 : Vector2.Distance(Line[i - 1], Line[i]);
            if (MathF.Abs(at - metres) > near)
                (at < metres ? before : after).Add(Line[i]);
        }
        before.Add(cut);
        return (new Road(settings, segment, before, height, place.Y) { IsQueue = true },
            new Road(settings, segment, after, place.Y, endHeight));
    }

    /// <summary>Shortens the road to make room for a crossroad. Returns the new end.</summary>
    internal Vector3 Cut(bool isLast, float metres)
    {
        if (isLast)
            Line.Reverse();
        while (Line.Count > 2 && Vector2.Distance(Line[0], Line[1]) <= metres)
        {
            metres -= Vector2.Distance(Line[0], Line[1]);
            Line.RemoveAt(0);
        }
        Line[0] += Vector2.Normalize(Line[1] - Line[0]) * Math.Min(metres, Vector2.Distance(Line[0], Line[1]) / 2);
        if (isLast)
            Line.Reverse();
        return TipAt(isLast);
    }

    /// <summary>Returns the middle of the road after this many metres, and its direction there.</summary>
    internal (Vector3 Place, Vector2 Along) At(float metres)
    {
        var share = Math.Clamp(metres / Length, 0, 1);
        var i = 1;
        for (; i < Line.Count - 1 && metres > Vector2.Distance(Line[i - 1], Line[i]); i++)
            metres -= Vector2.Distance(Line[i - 1], Line[i]);
        var along = Vector2.Normalize(Line[i] - Line[i - 1]);
        var place = Line[i - 1] + along * metres;
        return (new Vector3(place.X, float.Lerp(height, endHeight, share), place.Y), along);
    }
}
