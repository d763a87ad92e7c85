namespace Veyra.Stage.Entities;

/// A net entity with a body.
public abstract class Controller : NetEntity
{
    public AliveData? AliveData { get; private set; }

    public BoneInfoUtil? BoneInfoUtil { get; set; }

    /// <summary>True while the body walks or stands; its steps then sound softer than when it runs.</summary>
    public virtual bool IsWalking => false;

    /// The origin when there is no such bone.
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
