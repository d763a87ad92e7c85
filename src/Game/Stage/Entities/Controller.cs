namespace Veyra.Stage.Entities;

/// <summary>A network entity with a body.</summary>
public abstract class Controller : NetEntity
{
    public AliveData? AliveData { get; private set; }

    public BoneInfoUtil? BoneInfoUtil { get; set; }

    /// <summary>Whether the body walks or stands. Its steps are then quieter than when it runs.</summary>
    public virtual bool IsWalking => false;

    /// <summary>Returns the bone's position, or the origin if the body doesn't have this bone.</summary>
    public Vector3 GetBonePosition(BoneInfoUtil.BoneType boneType) => BoneInfoUtil.Alive()?.GetBonePosition(boneType) ?? default;

    public Transform? GetBoneTransform(BoneInfoUtil.BoneType boneType) => BoneInfoUtil.Alive()?.GetBoneTransform(boneType);

    protected override Task OnInit(BaseData data)
    {
        AliveData = data as AliveData;
        BaseData = data;
        BoneInfoUtil ??= Object.GetOrAdd<BoneInfoUtil>();
        return Task.CompletedTask;
    }
}
