namespace Veyra.Stage.Entities;

/// <summary>Finds and caches the bones of a body to which objects are attached.</summary>
public sealed class BoneInfoUtil : Component
{
    static readonly string[] names = ["Spine", "Head", "weapon_holder", "weapon_holder_l"];

    readonly Transform?[] bones = new Transform?[names.Length];

    public enum BoneType { Spine, Head, WeaponHolderR, WeaponHolderL }

    /// <summary>Returns the bone's position, or the origin if the body doesn't have this bone.</summary>
    public Vector3 GetBonePosition(BoneType type) => GetBoneTransform(type)?.Position ?? default;

    public Transform? GetBoneTransform(BoneType type)
    {
        if ((uint)type >= names.Length)
            return null;
        ref var bone = ref bones[(int)type];
        bone = bone.Alive() ?? Transform.FindDeep(names[(int)type]);
        if (bone == null)
            MLog.Warning?.Log(LogModule.Gameplay + "BoneInfoUtil GetBoneTransform: 挂点 '" + names[(int)type] + "' 未找到");
        return bone;
    }
}
