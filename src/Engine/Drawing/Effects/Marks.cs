namespace Engine.Drawing;

/// <summary>
/// Draws bullet holes, scorch marks and splashes on walls, ground and moving objects, all in one draw call. When the limit is reached, a
/// new mark replaces the oldest.
/// </summary>
public sealed class Marks : QuadSource
{
    const int Most = 200;

    /// <summary>Distance in metres between a mark and its surface, so that the surface doesn't hide it.</summary>
    const float Above = 0.01f;

    /// <summary>Distance in metres from the camera up to which marks are drawn.</summary>
    const float Reach = 60;

    readonly record struct Mark(MarkKind Kind, Transform? Carrier, Vector3 Center, Vector3 Normal, Vector3 Right, Vector3 Up, Vector4 Room,
        Color32 Color, int Number, double LeftAt, float Lasting);

    static readonly Material material = new("Mark") { Blend = Blend.Alpha, IsTwoSided = true };
    static Marks? shared;

    readonly List<Mark> marks = new(Most);
    int last, oldest;

    public override Bounds WorldBounds => marks.Count > 0 && Camera.Main is { } camera
        ? Bounds.Around(camera.Transform.Position, new Vector3(Reach * 2)) : Bounds.Empty;

    /// <summary>Leaves a mark on a surface and returns its number. If there is a carrier, the mark moves with it.</summary> <param
    /// name="up">Direction along the surface.</param> <param name="room">How far the surface reaches from the mark's centre to the left,
    /// right, bottom and top, as a share of half the mark's size.</param> <param name="lasting">Seconds in which the mark fades.</param>
    public static int Leave(MarkKind kind, Vector3 place, Vector3 normal, Vector3 up, float size, Color32 color, Vector4 room,
        Transform? carrier = null, float lasting = float.PositiveInfinity)
    {
        if (shared.Alive() == null)
            shared = new SceneObject("Marks").Add<Marks>();
        var half = size / 2;
        var right = Vector3.Cross(up, normal) * half;
        up *= half;
        place += normal * Above;
        if (carrier != null)
        {
            place = carrier.ToLocal(place);
            (normal, right, up) = (carrier.DirectionToLocal(normal), carrier.DirectionToLocal(right), carrier.DirectionToLocal(up));
        }
        return shared!.Add(new Mark(kind, carrier, place, normal, right, up, Vector4.Min(room, Vector4.One), color, ++shared.last,
            Time.Now, lasting));
    }

    /// <summary>Removes a mark if it still exists.</summary>
    public static void Remove(int number)
    {
        var marks = shared.Alive()?.marks;
        var at = marks?.FindIndex(mark => mark.Number == number) ?? -1;
        if (at >= 0)
            marks![at] = default;
    }

    /// <summary>Removes all marks.</summary>
    public static void Clear()
    {
        if (shared.Alive() is not { } all)
            return;
        all.marks.Clear();
        all.oldest = 0;
    }

    protected override void Awake() => Material = material;

    protected internal override void Write(QuadWriter quads)
    {
        foreach (var mark in marks)
        {
            var left = 1 - (float)(Time.Now - mark.LeftAt) / mark.Lasting;
            if (mark.Number == 0 || left <= 0 || mark.Carrier is { } on && on.Alive() is not { Object.IsActiveInTree: true })
                continue;
            var (center, normal, right, up) = (mark.Center, mark.Normal, mark.Right, mark.Up);
            if (mark.Carrier is { } carrier)
            {
                center = carrier.ToWorld(center);
                (normal, right, up) = (carrier.DirectionToWorld(normal), carrier.DirectionToWorld(right), carrier.DirectionToWorld(up));
            }
            if (Vector3.DistanceSquared(center, quads.Eye) < Reach * Reach)
                quads.AddMark(mark.Kind, center, normal, right, up, mark.Room,
                    mark.Color with { A = (byte)(mark.Color.A * left) }, (byte)(mark.Number * 37));
        }
    }

    int Add(in Mark mark)
    {
        if (marks.Count < Most)
            marks.Add(mark);
        else
        {
            marks[oldest] = mark;
            oldest = (oldest + 1) % Most;
        }
        return mark.Number;
    }
}
