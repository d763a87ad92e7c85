using Engine.Physics;

namespace Veyra.Stage.Effects;

/// <summary>
/// Root component of a model from <see cref="ModelManager"/>. It finds the model's parts and adds colliders that report contacts.
/// </summary>
public sealed class ModelControl : Component
{
    internal bool IsInUse { get; set; }

    /// <summary>Returns a part by its path below the model, or the model itself if the path is empty.</summary>
    public Transform? Get(string? name) => string.IsNullOrEmpty(name) ? Transform : Transform.Find(name);

    /// <summary>Returns a part by its name, at any depth.</summary>
    public Transform? GetTransform(string name) => Transform.FindDeep(name);

    public void SetLayer(int layer) => Object.SetLayerRecursive(layer);

    /// <summary>
    /// Adds a collider to a part, unless it already has one, and returns the component that reports its contacts. Returns null if the part
    /// doesn't exist.
    /// </summary>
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
