using Engine.Animation;
using Veyra.Config;

namespace Veyra.Stage.Entities;

/// <summary>Base class of the local player and other players.</summary>
public abstract class BasePlayerController : Controller
{
    public PlayerData? Data { get; protected set; }

    public BodyPartsMap? BodyPartsMap { get; private set; }

    /// <summary>Moves the body to a position at once, without a visible transition.</summary>
    public virtual void SetPosition(Vector3 position) => Transform.Position = position;

    protected override Task OnInit(BaseData data)
    {
        Object.GetOrAdd<RuntimeEntityAuthoring>().Body = Object.GetInChildren<FullBodyIk>(true)?.Bones;
        return base.OnInit(data);
    }

    /// <summary>
    /// Dresses the player as stated by the server, now and after each change. While the clothes load, those of the template are visible.
    /// </summary>
    protected void Dress()
    {
        BodyPartsMap = Object.GetInChildren<BodyPartsMap>();
        if (BodyPartsMap == null || Data?.BaseInfo is not { } info)
            return;
        BodyPartsMap.SetGender(Data.Gender == 1 ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        if (info.PartList.Count > 0)
            OnAvatarPartListUpdate(info.PartList);
        info.Listen<Dictionary<int, AvatarPartData>>(DataSignalType.AvatarPartListUpdate, OnAvatarPartListUpdate);
    }

    /// <summary>Restores the clothes stated by the server, after the player has tried on others.</summary>
    public void DressAgain()
    {
        if (Data?.BaseInfo is { } info)
            OnAvatarPartListUpdate(info.PartList);
    }

    protected override void OnDispose() =>
        Data?.BaseInfo?.UnListen<Dictionary<int, AvatarPartData>>(DataSignalType.AvatarPartListUpdate, OnAvatarPartListUpdate);

    void OnAvatarPartListUpdate(Dictionary<int, AvatarPartData> parts) =>
        BodyPartsMap.Alive()?.ApplyPartList([.. parts.Values.Select(static part => ((ConfigEnum.AvatarPartType)part.PartId, part.ItemId))])
        .Forget();
}
