using Engine;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.UI;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The local player or another one.
public abstract class BasePlayerController : Controller
{
    public PlayerData? Data { get; protected set; }

    /// Clothes come as soon as they are loaded; until then he wears what his template does.
    protected void Dress(PlayerData data)
    {
        if (Object.GetInChildren<BodyPartsMap>() is not { } parts)
            return;
        parts.SetGender(data.Gender == 1 ? ConfigEnum.Gender.Male : ConfigEnum.Gender.Female);
        if (data.PartList.Count > 0)
            parts.ApplyPartList(data.PartList).Forget();
    }
}
