namespace Veyra.Stage.Entities;

/// Finds the bones of a body to which things are fixed, and remembers them.
public sealed class BoneInfoUtil : Component
{
    static readonly string[] names = ["Spine", "Head", "weapon_holder", "weapon_holder_l"];

    readonly Transform?[] bones = new Transform?[names.Length];

    public enum BoneType { Spine, Head, WeaponHolderR, WeaponHolderL }

    /// The origin for a body without this bone.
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
