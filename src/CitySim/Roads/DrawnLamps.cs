/*
 * Rebuilds the set of lit lamps from the current light states each time Draw is called. Draw takes
 * the undamaged light frames within reach of the camera, looks up each light's state in the path
 * graph and passes the frame to the method for walkers, arrows or ordinary heads. Those methods
 * turn lamp offsets from the catalogue into world positions and add them to the shared copies,
 * which are emptied first.
 */
using Engine.Drawing;

namespace CitySim.Roads;

/// <summary>Draws the lit lamps of all traffic lights near the camera.</summary>
public sealed class DrawnLamps
{
    static readonly Color32 red = Color32.Rgb(0xFF4A35), yellow = Color32.Rgb(0xFFB83A), green = Color32.Rgb(0x59E08A);

    readonly LampCatalogue catalogue;
    readonly MovingCopies copies;
    readonly EntityWorld world;
    readonly Query frames, roads;

    public DrawnLamps(LampCatalogue catalogue, EntityWorld world)
    {
        this.catalogue = catalogue;
        this.world = world;
        frames = world.Query().All<LightFrameData, LocalTransform>().None<Props.PropsDamagedTag>();
        roads = world.Query().All<PathGraphReference>();
        Root = new SceneObject("Lamps");
        copies = Root.Add<MovingCopies>();
        copies.Levels = catalogue.Lamp;
        copies.Shadows = ShadowMode.None;
    }

    /// <summary>Scene object that holds the lamps: switch it off to hide them, destroy it to remove them.</summary>
    public SceneObject Root { get; }

    /// <summary>Collects the lamps to draw. Call it once per frame, before the frame is drawn.</summary>
    public void Draw()
    {
        // Clearing comes before the check for a graph, so that no lamps of the last frame remain
        // when there is none.
        copies.Clear();
        if (roads.First is not { IsNone: false } road)
            return;
        var graph = world.Read<PathGraphReference>(road).Graph;
        var eye = Camera.Main?.Transform.Position ?? default;
        var reach = copies.Reach;
        foreach (var rows in frames)
        {
            var places = rows.Read<LocalTransform>();
            var heads = rows.Read<LightFrameData>();
            // The walker test comes first, so a frame marked both for walkers and as an arrow is
            // drawn for walkers. Both kinds show red in every state but green.
            foreach (var i in rows)
                if (Vector3.DistanceSquared(places[i].Position, eye) < reach * reach)
                    if (heads[i].IsForWalkers)
                        AddForWalkers(places[i], graph.StateOf(heads[i].Light) == LightState.Green);
                    else if (heads[i].IsArrow)
                        AddArrow(places[i], graph.StateOf(heads[i].Light) == LightState.Green);
                    else
                        Add(places[i], heads[i].Arm, graph.StateOf(heads[i].Light));
        }
    }

    void AddForWalkers(in LocalTransform foot, bool mayGo)
    {
        // Scale stands before rotation because the left matrix applies first; the translation is
        // set afterwards and so isn't scaled.
        var place = Matrix4x4.CreateScale(catalogue.WalkerSize) * Matrix4x4.CreateFromQuaternion(foot.Rotation);
        var lamp = catalogue.WalkerLamp - new Vector3(0, mayGo ? catalogue.WalkerStep : 0, 0);
        place.Translation = foot.Position + Vector3.Transform(lamp, foot.Rotation);
        var color = mayGo ? green : red;
        copies.Add(new MovingCopy(place, color, color));
    }

    /// <summary>Adds an arrow that points to the left of approaching drivers. It consists of two narrow lamps.</summary>
    void AddArrow(in LocalTransform foot, bool mayGo)
    {
        const float narrow = 0.35f, aside = 0.08f;
        var color = mayGo ? green : red;
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            // Each bar is flattened, tilted by 45 degrees and only then turned with the frame. The
            // upper bar (side 1) sits 0.08 above the lamp's centre and tilts by -45 degrees, the
            // lower one mirrors it, and together they form the arrowhead.
            var place = Matrix4x4.CreateScale(1, narrow, 1) * Matrix4x4.CreateRotationZ(-side * MathF.PI / 4)
                * Matrix4x4.CreateFromQuaternion(foot.Rotation);
            var lamp = catalogue.Arrow + new Vector3(0, (mayGo ? -catalogue.Step : catalogue.Step) + side * aside, 0);
            place.Translation = foot.Position + Vector3.Transform(lamp, foot.Rotation);
            copies.Add(new MovingCopy(place, color, color));
        }
    }

    void Add(in LocalTransform foot, int arm, LightState state)
    {
        // Red with yellow matches the first two conditions and lights two lamps. A state that
        // matches none leaves the head dark.
        if (state is LightState.Red or LightState.RedYellow)
            Add(foot, arm, 1, red);
        if (state is LightState.Yellow or LightState.RedYellow)
            Add(foot, arm, 0, yellow);
        if (state is LightState.Green)
            Add(foot, arm, -1, green);
    }

    /// <summary>
    /// The step selects the lamp's height: 1 is one catalogue step above the head's centre, 0 the
    /// centre and -1 one step below.
    /// </summary>
    void Add(in LocalTransform foot, int arm, int step, Color32 color)
    {
        var place = Matrix4x4.CreateFromQuaternion(foot.Rotation);
        foreach (var head in catalogue.Heads)
        {
            // Without an arm, heads set to the side would all fall onto X = 0, so only those
            // already there are drawn. Otherwise the arm multiplies the offset: X = 1 with arm 4
            // gives 4.
            if (arm == 0 && head.X != 0)
                continue;
            var lamp = new Vector3(head.X * arm, head.Y + step * catalogue.Step, head.Z);
            place.Translation = foot.Position + Vector3.Transform(lamp, foot.Rotation);
            copies.Add(new MovingCopy(place, color, color));
        }
    }
}
