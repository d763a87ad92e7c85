using Veyra.Config;
using Part = Veyra.Config.ConfigEnum.GunAppendixPartType;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Combat;

/// <summary>
/// Assembles the model of a gun from the parts in its record. The other parts are attached to points of the body. Also used for guns that
/// are only displayed.
/// </summary>
public sealed class WeaponAccessoryComp
{
    static readonly string[] points = ["", "", "Barrel_A", "Stock", "Grip", "Magazine", "Scope"];

    readonly int[] shown = new int[points.Length];
    readonly SceneObject?[] models = new SceneObject?[points.Length];

    /// <summary>Object to which the gun's body is attached.</summary>
    public Transform? Parent { get; set; }

    /// <summary>
    /// Returns a point of the gun by name; null if none. Points of accessories take precedence over those of the body, such as the muzzle
    /// of a silencer.
    /// </summary>
    public Transform? Find(string name)
    {
        for (var part = models.Length - 1; part > 0; part--)
            if (models[part].Alive() is { } model && model.Transform.FindDeep(name) is { } point)
                return point;
        return null;
    }

    /// <summary>Returns the name of the point of a gun's body to which parts of this type are attached.</summary>
    public static string PointOf(Part part) => points[(int)part];

    /// <summary>Returns the table row of the part of this type; 0 if there is none.</summary>
    public int Of(Part part) => shown[(int)part];

    /// <summary>Loads and removes parts when the record has changed.</summary>
    public void Update(WeaponData gun)
    {
        if (Parent.Alive() == null)
            return;
        for (var part = 1; part < shown.Length; part++)
        {
            var wanted = gun.AppendixDataDict.GetValueOrDefault(part)?.CfgId ?? 0;
            if (wanted == shown[part] || part != (int)Part.Body && models[(int)Part.Body].Alive() == null)
                continue;
            shown[part] = wanted;
            models[part].Alive()?.Destroy();
            models[part] = null;
            if (wanted != 0)
                Load(part, wanted).Forget();
        }
    }

    public void Dispose()
    {
        Parent = null;
        foreach (var model in models)
            model.Alive()?.Destroy();
    }

    async Task Load(int part, int row)
    {
        var path = ConfigLoader.GunAppendixMap.GetValueOrDefault(row)?.model;
        if (string.IsNullOrEmpty(path) || await LoaderManager.InstantiateAsync(path) is not { } model)
        {
            MLog.Error?.Log(LogModule.Weapon + "WeaponAccessoryComp: no model for the gun part " + row);
            return;
        }
        if (shown[part] != row || Parent.Alive() is not { } parent)
        {
            model.Destroy();
            return;
        }
        models[part] = model;
        var mount = part == (int)Part.Body ? parent : models[(int)Part.Body].Alive()?.Transform.FindDeep(points[part]) ?? parent;
        model.Transform.SetParent(mount,
            keepWorldPose: false);
        model.Transform.SetLocalPose(Vector3.Zero, System.Numerics.Quaternion.Identity);
    }
}
