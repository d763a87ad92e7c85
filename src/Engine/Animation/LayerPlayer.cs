namespace Engine.Animation;

/// Plays animations on the bones below its object: layers on layers, each with what fades in and out on it.
public sealed class LayerPlayer : Component
{
    internal static readonly List<LayerPlayer> Running = [];

    readonly List<AnimationLayer> layers = [];
    Rig? rig;
    Pose pose = null!;
    Quaternion[] result = [];

    /// Of everything together.
    public float Speed { get; set; } = 1;

    public IReadOnlyList<AnimationLayer> Layers => layers;

    /// How fast the clips carry the body, in the world, metres a second.
    public Vector3 RootVelocity { get; private set; }

    public AnimationLayer Layer(int index)
    {
        while (layers.Count <= index)
            layers.Add(new AnimationLayer(layers.Count) { Weight = layers.Count == 0 ? 1 : 0 });
        return layers[index];
    }

    /// On layer 0 it is seen at once, also after the layer was stopped.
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

    /// The bone of this name, or null.
    public Transform? Bone(string name) => (rig ??= new Rig(Transform)).Find(name);

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);

    internal void Evaluate(float seconds)
    {
        if (rig == null || result.Length == 0)
        {
            rig ??= new Rig(Transform);
            pose = new Pose(rig.Bones.Length);
            result = new Quaternion[rig.Bones.Length];
        }
        for (var i = 0; i < layers.Count; i++)
            layers[i].Advance(seconds * Speed);

        rig.Rest.CopyTo(result, 0);
        var (place, placeBone, velocity) = (default(Vector3), -1, default(Vector3));
        for (var i = 0; i < layers.Count; i++)
        {
            var layer = layers[i];
            if (layer.Weight <= 0 || layer.Active.Count == 0)
                continue;
            pose.Clear();
            var sum = 0f;
            for (var k = 0; k < layer.Active.Count; k++)
                sum += layer.Active[k].Weight;
            if (sum <= 0)
                continue;
            for (var k = 0; k < layer.Active.Count; k++)
            {
                var state = layer.Active[k];
                state.AddTo(pose, rig, state.Weight / sum);
                if (i == 0)
                    velocity += state.Velocity * (state.Weight / sum);
            }
            Apply(layer);
            if (i == 0 && pose.PlaceBone >= 0)
                (place, placeBone) = (pose.Place, pose.PlaceBone);
            else if (layer.IsAdditive && pose.PlaceBone >= 0 && layer.Mask == null)
                place += pose.Place * layer.Weight;
        }
        for (var bone = 0; bone < result.Length; bone++)
            if (result[bone] != rig.Bones[bone].LocalRotation)
                rig.Bones[bone].LocalRotation = result[bone];
        if (placeBone >= 0)
            rig.Bones[placeBone].LocalPosition = rig.Places[placeBone] + place;
        RootVelocity = Transform.DirectionToWorld(velocity) * Speed;
    }

    void Apply(AnimationLayer layer)
    {
        var mask = layer.Mask == null ? null : rig!.MapOf(layer.Mask);
        for (var bone = 0; bone < result.Length; bone++)
        {
            if (pose.Weights[bone] <= 0 || mask?[bone] == false)
                continue;
            var turn = Quaternion.Normalize(pose.Rotations[bone]);
            result[bone] = layer.IsAdditive
                ? Quaternion.Normalize(result[bone] * Blend.Turn(Quaternion.Identity, turn, layer.Weight))
                : Blend.Turn(result[bone], turn, layer.Weight);
        }
    }
}
