namespace Veyra.Stage.Entities;

public partial class PersonStatusData
{
    /// <summary>
    /// ID of the object in which the character hides, or 0. The server only sends it once, so it is kept until the character comes out.
    /// </summary>
    public ulong HideSceneObjectId { get; private set; }

    public void ResetHideSceneObjectId() => HideSceneObjectId = 0;

    void TakeHiding(ulong entity)
    {
        if (entity != 0)
            HideSceneObjectId = entity;
    }

    partial void OnReset() => ResetHideSceneObjectId();
}
