using Engine.Physics;

namespace Veyra.Stage.Effects;

/// On a model that is handed out: finds its parts, and lets volumes of it notice who enters.
public sealed class ModelControl : Component
{
    readonly List<Transform> parts = [];

    internal bool IsInUse { get; set; }

    /// By its path below the model, or the model itself.
    public Transform? Get(string? name) => string.IsNullOrEmpty(name) ? Transform : Transform.Find(name);

    /// By its name alone.
    public Transform? GetTransform(string name) => Transform.FindDeep(name);

    public void SetLayer(int layer)
    {
        parts.Clear();
        Object.GetAllInChildren(parts, includeInactive: true);
        foreach (var part in parts)
            part.Object.Layer = layer;
    }

    /// The part gets a collider of this kind if it has none, and tells who touches it. Null when there is no such part.
    public TriggerCallback? AddCollider<T>(string? name, bool isTrigger) where T : Collider, new()
    {
        if (Get(name) is not { } part)
        {
            MLog.Error?.Log(LogModule.Gameplay + "ModelControl AddTrigger: name is dont exist:" + name);
            return null;
        }
        part.Object.GetOrAdd<T>().IsTrigger = isTrigger;
        return part.Object.GetOrAdd<TriggerCallback>();
    }
}
