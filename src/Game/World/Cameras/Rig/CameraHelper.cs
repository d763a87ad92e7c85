using System.Runtime.CompilerServices;
using Engine.Drawing;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Cameras;

/// <summary>Curves for camera movements, and the layer of objects that only the player's own eyes see.</summary>
public static class CameraHelper
{
    public const string FirstPersonLayerName = "FirstPersonObjects";

    /// <summary>Number of keys of a reversed curve for each second.</summary>
    const int CurveFrameRate = 30;

    /// <summary>Layers of the objects before they were moved to the first-person layer.</summary>
    static readonly ConditionalWeakTable<SceneObject, object> layers = [];

    static readonly int customFov = Property.Id("_CustomFOV");

    /// <summary>For each material its copy with a field of view of its own, and for each copy the material that it was made from.</summary>
    static readonly ConditionalWeakTable<Material, Material> copies = [], originals = [];

    /// <summary>Returns the value at x on a power curve through two points. Values outside them are extrapolated.</summary>
    public static float InterpolatePolynomial(float x, float x1, float y1, float x2, float y2, int order) =>
        y1 + (y2 - y1) * MathF.Pow((x - x1) / (x2 - x1), order);

    /// <summary>Returns a curve that runs from the end of a movement to its start. Time and value go from 0 to 1.</summary>
    public static Curve GenerateReverseCurve(Curve curve) => new([.. Enumerable.Range(0, CurveFrameRate).Select(key =>
    {
        var time = (float)key / CurveFrameRate;
        return new Vector2(time, 1 - curve.Evaluate(1 - time));
    })]);

    /// <summary>Sets the layer of an object and of everything below it.</summary>
    public static void SetLayerRecursively(SceneObject? obj, int layer) => GameObjectExtension.SetLayerRecursively(obj, layer);

    public static void SetObjectToFirstPersonObject(SceneObject obj)
    {
        layers.AddOrUpdate(obj, obj.Layer);
        SetLayerRecursively(obj, Layers.Find(FirstPersonLayerName));
    }

    /// <summary>Moves an object back to the layer that it had before. Does nothing if it never was a first-person object.</summary>
    public static void ResetObjectFromFirstPersonObject(SceneObject? obj)
    {
        if (obj.Alive() is { } found && layers.TryGetValue(found, out var layer))
            SetLayerRecursively(found, (int)layer);
    }

    /// <summary>
    /// Draws objects with a vertical field of view of their own, in degrees. Hands and weapons before the player's eyes then keep their
    /// shape when the camera's field of view changes.
    /// </summary>
    public static void SetFirstPersonObjFov(float fov, IEnumerable<SceneObject?> objects)
    {
        foreach (var renderer in RenderersOf(objects))
        {
            (renderer.Values ??= new PropertyValues()).Set(customFov, fov);
            renderer.Materials = [.. renderer.Materials.Select(static material =>
                originals.TryGetValue(material, out _) ? material : copies.GetValue(material, Copy))];
        }

        static Material Copy(Material material)
        {
            var copy = material.With("_CUSTOM_FOV");
            originals.Add(copy, material);
            return copy;
        }
    }

    /// <summary>Draws objects with the camera's field of view again.</summary>
    public static void ResetFirstPersonObjFov(IEnumerable<SceneObject?> objects)
    {
        foreach (var renderer in RenderersOf(objects))
            renderer.Materials = [.. renderer.Materials.Select(static material =>
                originals.TryGetValue(material, out var original) ? original : material)];
    }

    static List<MeshRenderer> RenderersOf(IEnumerable<SceneObject?> objects)
    {
        var found = new List<MeshRenderer>();
        foreach (var one in objects)
            one.Alive()?.GetAllInChildren(found);
        return found;
    }
}
