using Engine.Drawing;

namespace Engine.Animation;

/// <summary>Plays animations on the bones below its object, in layers. Each layer can blend several animations.</summary>
public sealed class LayerPlayer : Component
{
    internal static readonly List<LayerPlayer> Running = [];

    /// <summary>Metres around a body within which its shadow or mirror image may be visible although the body itself isn't.</summary>
    const float Around = 12;

    readonly List<AnimationLayer> layers = [];
    Rig? rig;
    Pose pose = null!;
    Quaternion[] result = [];
    Vector3 place, velocity;
    int placeBone = -1;
    bool hasPose, isIdle;

    /// <summary>Playback speed of all layers, 1 is normal.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>If true, the body keeps its pose while it is out of view. Events and callbacks are still called.</summary>
    public bool RestsUnseen { get; set; }

    public IReadOnlyList<AnimationLayer> Layers => layers;

    /// <summary>Velocity of the root motion in world space, in metres per second.</summary>
    public Vector3 RootVelocity { get; private set; }

    public AnimationLayer Layer(int index)
    {
        while (layers.Count <= index)
            layers.Add(new AnimationLayer(this, layers.Count) { Weight = layers.Count == 0 ? 1 : 0 });
        return layers[index];
    }

    /// <summary>Plays a transition. On layer 0 this also sets the layer's weight to 1, so that it is visible after a stop.</summary>
    public PlayState Play(Transition transition, int layer = 0)
    {
        if (layer == 0)
            Layer(0).Weight = 1;
        return Layer(layer).Play(transition);
    }

    public void Stop()
    {
        foreach (var layer in layers)
            layer.Stop();
    }

    /// <summary>Evaluates the pose immediately instead of in the animation phase of the frame.</summary>
    public void TakePose()
    {
        Advance(0);
        Blend();
        Show();
    }

    /// <summary>Returns the bone with this name, or null.</summary>
    public Transform? Bone(string name) => Rig.Find(name);

    public IReadOnlyList<Transform> Bones => Rig.Bones;

    Rig Rig => rig ??= new Rig(Transform);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);

    /// <summary>Advances the time of all layers and calls the events that were passed.</summary>
    internal void Advance(float seconds)
    {
        if (result.Length == 0)
        {
            pose = new Pose(Rig.Bones.Length);
            result = new Quaternion[Rig.Bones.Length];
        }
        for (var i = 0; i < layers.Count; i++)
            layers[i].Advance(seconds * Speed);
        isIdle = RestsUnseen && hasPose && Camera.Main != null
            && !Graphics.Sees(Bounds.Around(Transform.Position, new Vector3(2 * Around)));
    }

    internal void Tell(string name)
    {
        var components = Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IAnimationEventReceiver receiver)
                try
                {
                    receiver.OnAnimationEvent(name);
                }
                catch (Exception exception)
                {
                    Log.Exception(exception, $"{receiver.GetType().Name} of '{Object.Name}' at the animation event '{name}'");
                }
    }

    /// <summary>
    /// Calculates the pose without changing anything outside this player, so that many bodies can be blended in parallel. If nothing is
    /// playing, the last pose stays.
    /// </summary>
    internal void Blend()
    {
        velocity = MeasureVelocity();
        if (isIdle)
            return;
        var isMoved = layers.Exists(static layer => layer.Weight > 0 && layer.Active.Count > 0);
        if (layers.Count > 0 && !isMoved && hasPose)
            return;
        // Makes sure that a body never appears in the T-pose in which it was modelled.
        hasPose = isMoved;
        Rig.Rest.CopyTo(result, 0);
        place = default;
        placeBone = -1;
        for (var i = 0; i < layers.Count; i++)
        {
            var layer = layers[i];
            if (layer.Weight <= 0 || layer.Active.Count == 0)
                continue;
            var sum = 0f;
            for (var k = 0; k < layer.Active.Count; k++)
                sum += layer.Active[k].Weight;
            if (sum <= 0)
                continue;
            pose.Clear();
            for (var k = 0; k < layer.Active.Count; k++)
                layer.Active[k].AddTo(pose, Rig, layer.Active[k].Weight / sum);
            Apply(layer);
            if (i == 0 && pose.PlaceBone >= 0)
            {
                place = pose.Place;
                placeBone = pose.PlaceBone;
            }
            else if (layer.IsAdditive && pose.PlaceBone >= 0 && layer.Mask == null)
                place += pose.Place * layer.Weight;
        }
    }

    Vector3 MeasureVelocity()
    {
        var sum = Vector3.Zero;
        var weight = 0f;
        if (layers.Count > 0)
            for (var i = 0; i < layers[0].Active.Count; i++)
                if (layers[0].Active[i] is { IsOver: false } state)
                {
                    sum = sum + state.Velocity * state.Weight;
                    weight = weight + state.Weight;
                }
        return weight > 0 ? sum / weight : default;
    }

    /// <summary>Applies the calculated pose to the bones.</summary>
    internal void Show()
    {
        var bones = Rig.Bones;
        for (var bone = 0; bone < result.Length; bone++)
            if (result[bone] != bones[bone].LocalRotation)
                bones[bone].LocalRotation = result[bone];
        if (placeBone >= 0)
            bones[placeBone].LocalPosition = Rig.Places[placeBone] + place;
        RootVelocity = Transform.DirectionToWorld(velocity) * Speed;
    }

    /// <summary>Blends a moment of a clip over the current pose. Used by timelines, also if no layer is playing.</summary>
    internal void Show(Clip clip, float share, float weight)
    {
        if (weight <= 0)
            return;
        var map = Rig.MapOf(clip);
        var turns = Pose.Sample(clip, share, out var clipPlace);
        for (var i = 0; i < map.Length; i++)
            if (map[i] >= 0 && Rig.Bones[map[i]] is var bone)
                bone.LocalRotation = Mixing.Turn(bone.LocalRotation, turns[i], Math.Min(weight, 1));
        if (map[0] >= 0)
            Rig.Bones[map[0]].LocalPosition =
                Vector3.Lerp(Rig.Bones[map[0]].LocalPosition, Rig.Places[map[0]] + clipPlace, Math.Min(weight, 1));
    }

    void Apply(AnimationLayer layer)
    {
        var mask = layer.Mask == null ? null : Rig.MapOf(layer.Mask);
        for (var bone = 0; bone < result.Length; bone++)
        {
            if (pose.Weights[bone] <= 0 || mask?[bone] == false)
                continue;
            var turn = Quaternion.Normalize(pose.Rotations[bone]);
            result[bone] = layer.IsAdditive
                ? Quaternion.Normalize(result[bone] * Mixing.Turn(Quaternion.Identity, turn, layer.Weight))
                : Mixing.Turn(result[bone], turn, layer.Weight);
        }
    }
}
