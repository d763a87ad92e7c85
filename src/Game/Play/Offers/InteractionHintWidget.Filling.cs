using System.Globalization;
using Engine.Interface;
using Veyra.Base.Authored;
using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Offers;

/// <summary>Fills an offer with its text and picture.</summary>
public sealed partial class InteractionHintWidget
{
    const string BaseInteractPicture = "UI/Signs/hand.sign";

    /// <summary>Shows a command of an entity with the texts from the tables. It is hidden until <see cref="DisPlay"/> is called.</summary>
    public async Task SetData(ulong entityId, int abilityId, int commandId, Action? onClick, Action<ulong, int, int>? onClickCommand,
        InteractKey keyType)
    {
        EntityId = entityId;
        Cmd = commandId;
        Begin(keyType, () =>
        {
            onClick?.Invoke();
            onClickCommand?.Invoke(entityId, abilityId, commandId);
        });
        var version = this.version;
        if (!ConfigLoader.CommandDisplayInfoMap.TryGetValue(commandId, out var row))
        {
            MLog.Error?.Log(LogModule.Interact + "The table CommandDisplayInfo has no command " + commandId + ".");
            return;
        }
        if (row.displayInfoType == InteractDisplayInfoType.Default)
        {
            View.hintTextLabelPro.value = row.displayMessage;
            if (FlagData.IconDB.TryGetValue(row.iconAsset, out var icon))
                await MuiUtil.ShowPicture(View.interactionImage, icon);
        }
        else if (row.displayInfoType == InteractDisplayInfoType.ByUnitTemplate && !await ShowThing(entityId, row.iconAsset > 0, version))
            return;
        isSetData &= version != this.version;
    }

    /// <summary>Shows the action that is configured for this object. Returns false if there is none.</summary>
    public bool SetBaseInteractTip(NetObjectData netObject, Action<InteractTransitionAssetItem> onClickCallback, InteractKey keyType)
    {
        EntityId = netObject.EntityId;
        var guid = netObject.EditorInfoData?.EditorGuid;
        if (!int.TryParse(guid, CultureInfo.InvariantCulture, out var flag)
            || !FlagData.InteractTransitionDB.TryGetValue(flag, out var transition))
        {
            MLog.Error?.Log(LogModule.Interact + "No interaction is configured for object " + netObject.EntityId + ", guid: " + guid);
            return false;
        }
        SetData(transition.InteractName, BaseInteractPicture, () => onClickCallback(transition), keyType).Forget();
        return true;
    }

    /// <summary>Shows an action. The widget becomes visible when its picture is loaded.</summary>
    public async Task SetData(string desc, string icon, Action onClick, InteractKey keyType)
    {
        Begin(keyType, onClick);
        View.hintTextLabelPro.value = desc;
        var version = this.version;
        if (!await MuiUtil.ShowPicture(View.interactionImage, icon) || !HasView || version != this.version)
            return;
        isSetData = false;
        if (isWanted)
            Show();
    }

    /// <summary>
    /// Shows an entity's configured name and picture. Returns false if it has none, or if the widget shows something else in the meantime.
    /// </summary>
    async Task<bool> ShowThing(ulong entityId, bool hasPicture, int version)
    {
        var guid = DataManager.TryQuery(entityId, out NetObjectData? thing) ? thing.EditorInfoData?.EditorGuid : null;
        if (await EditorConfigManager.LoadConfig<Character>(guid) is not { } kind)
        {
            MLog.Error?.Log(LogModule.Interact + "Object " + entityId + " has no configured name.");
            return false;
        }
        if (!HasView || version != this.version)
            return false;
        View.hintTextLabelPro.value = kind.characterName;
        if (hasPicture && kind.icon != null)
            View.interactionImage.Style.BackgroundImage = new TexturePicture(kind.icon);
        return true;
    }

    void Begin(InteractKey keyType, Action onClick)
    {
        this.keyType = keyType;
        this.onClick = onClick;
        isSetData = true;
        version++;
        Disappear();
    }
}
