/*
 * Sorts the parts of nearby cars into batches of copies: bodies and panes by catalogue index,
 * wheels and shadows in one shared batch each. Clear has to run before the first Add of a frame,
 * because it empties the batches and also fixes the camera position, line of sight and reaches
 * that Add tests against. Add then drops a car that hides the player, and otherwise places its
 * parts relative to one body matrix.
 */
using Engine.Drawing;

namespace CitySim.Traffic;

/// <summary>Draws cars with turning wheels and a soft shadow below. All cars are added again in each frame.</summary>
public sealed class DrawnCars
{
    /// <summary>Width in metres of the soft edge of the shadow beyond the body.</summary>
    const float ShadowEdge = 0.24f;

    /// <summary>
    /// Second colour of a body copy. A car without a driver gets the darkest one even if its brakes
    /// are set.
    /// </summary>
    static readonly Color32 braking = new(255, 255, 255), rolling = new(140, 140, 140), off = new(70, 70, 70);

    readonly CarCatalogue catalogue;
    readonly MovingCopies[] bodies, panes, panesWhenOpen;
    readonly MovingCopies wheels, shadows;
    readonly CarLamps lamps;
    Vector3 eye;
    /// <summary>
    /// Null when no player's car is running; then no car is left out.
    /// </summary>
    ClearView? view;
    float wheelReach, shadowReach;

    public DrawnCars(CarCatalogue catalogue)
    {
        this.catalogue = catalogue;
        // Has to exist before the batches, since Add hangs them below it.
        Root = new SceneObject("Cars");
        bodies = [.. catalogue.Kinds.Select(kind => Add(kind.Levels, ShadowMode.Cast))];
        panes = [.. catalogue.Kinds.Select(kind => Add(kind.Panes, ShadowMode.None))];
        panesWhenOpen = [.. catalogue.Kinds.Select(kind => Add(kind.PanesWhenOpen, ShadowMode.None))];
        wheels = Add(catalogue.Wheel, ShadowMode.None);
        shadows = Add(catalogue.Shadow, ShadowMode.None);
        lamps = new CarLamps(Add(catalogue.Lens, ShadowMode.None), Add(catalogue.Glow, ShadowMode.None));
    }

    /// <summary>Scene object that holds all cars: switch it off to hide them, destroy it to remove them.</summary>
    public SceneObject Root { get; }

    public void Clear()
    {
        foreach (var copies in bodies)
            copies.Clear();
        foreach (var copies in panes)
            copies.Clear();
        foreach (var copies in panesWhenOpen)
            copies.Clear();
        wheels.Clear();
        shadows.Clear();
        eye = Camera.Main?.Transform.Position ?? default;
        view = ClearView.From(eye);
        wheelReach = wheels.Reach;
        shadowReach = shadows.Reach;
        lamps.Clear(eye);
    }

    /// <summary>Adds a car to this frame. <paramref name="kind"/> is its index in the catalogue.</summary>
    public void Add(int kind, Vector3 position, Quaternion rotation, in CarLook look)
    {
        var car = catalogue.Kinds[kind];
        if (view?.IsBlockedBy(car, position, rotation) == true)
            return;
        var body = Matrix4x4.CreateFromQuaternion(rotation);
        body.Translation = position;
        bodies[kind].Add(new MovingCopy(body, look.Paint, !look.HasDriver ? off : look.Brakes ? braking : rolling) { Hit = look.Hit });
        lamps.Add(car, body, look);
        // A kind without separate open panes keeps its closed ones when the window is open.
        if (car.Panes.Length > 0)
            (look.IsWindowOpen && car.PanesWhenOpen.Length > 0 ? panesWhenOpen : panes)[kind].Add(new MovingCopy(body));
        var distance = Vector3.Distance(eye, position);
        // Scales first, then shifts to the middle of the car, then applies the road pose. A body
        // 1.8 m wide gets a shadow of 1.8 + 2 * 0.24 = 2.28 m.
        if (distance < shadowReach)
            shadows.Add(new MovingCopy(Matrix4x4.CreateScale(car.Size.X + ShadowEdge * 2, 1, car.Size.Z + ShadowEdge * 2)
                * Matrix4x4.CreateTranslation(car.Center with { Y = 0 }) * RoadBelow(body, look.Lifts)));
        if (distance > wheelReach || car.Bogie > 0)
            return;
        for (var i = 0; i < car.Axles.Length; i++)
        {
            var turn = i == 0 ? look.Steering : 0;
            // Lifts holds front left, front right, rear left, rear right. Axles after the first
            // share the rear pair and don't steer.
            var (left, right) = i == 0 ? (look.Lifts.X, look.Lifts.Y) : (look.Lifts.Z, look.Lifts.W);
            AddWheel(car, new Vector3(car.WheelSide, right, car.Axles[i]), turn, look.Rolled, body);
            // Half a turn lets the same mesh serve the other side. It also reverses the rolling
            // direction, hence the negated angle.
            AddWheel(car, new Vector3(-car.WheelSide, left, car.Axles[i]), turn + MathF.PI, -look.Rolled, body);
        }
    }

    /// <summary>Returns the pose of the shadow, which stays flat on the road while the body leans and dips.</summary>
    static Matrix4x4 RoadBelow(in Matrix4x4 body, Vector4 lifts)
    {
        if (lifts == default)
            return body;
        // Keeps only the heading, taken from the body's sideways axis: M11 = 0 and M13 = -1 give a
        // quarter turn.
        var road = Matrix4x4.CreateRotationY(MathF.Atan2(-body.M13, body.M11));
        // The mean of the four lifts: 0.1 at both front wheels and 0 behind raise the shadow by
        // 0.05.
        road.Translation = body.Translation + new Vector3(0, Vector4.Dot(lifts, Vector4.One) / 4, 0);
        return road;
    }

    void AddWheel(CarKind car, Vector3 foot, float turn, float rolled, in Matrix4x4 body)
    {
        var wheel = Matrix4x4.CreateRotationX(rolled) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateScale(car.WheelScale);
        // Foot is the lowest point of the wheel in the car's own axes, so its middle lies one
        // radius higher.
        wheel.Translation = foot + new Vector3(0, car.WheelRadius, 0);
        wheels.Add(new MovingCopy(wheel * body));
    }

    MovingCopies Add(MeshLevel[] levels, ShadowMode shadowMode)
    {
        var copies = new SceneObject("copies", Root.Transform).Add<MovingCopies>();
        copies.Levels = levels;
        copies.Shadows = shadowMode;
        return copies;
    }
}
