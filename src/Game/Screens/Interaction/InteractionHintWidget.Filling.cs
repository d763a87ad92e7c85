/*
 * Fills a hint from a command's config row, from the transition set for an object, or from a text
 * and picture given directly. Each way passes through Begin, which stores the key and the
 * callback, sets _isSetData and raises _version. Pictures load asynchronously, so a fill compares
 * the version it took after Begin with the current one to see whether a newer fill has replaced
 * it. The direct way ends by showing the hint, the command way only by dropping _isSetData.
 */
using System.Globalization;
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Authored;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// Where its words and its picture come from.
public sealed partial class InteractionHintWidget
{
    const string BaseInteractPicture = "UI/Signs/hand.sign";

    /// A command that an entity offers, as the designers describe it. It stays hidden until `DisPlay` shows it.
    public async Task SetData(ulong entityId, int abilityId, int commandId, Action? onClick, Action<ulong, int, int>? onClickCommand, InteractKey keyType)
    {
        (EntityId, Cmd) = (entityId, commandId);
        // A click runs onClick before onClickCommand and passes the ids of this call, not what the
        // fields hold by then.
        Begin(keyType, () =>
        {
            onClick?.Invoke();
            onClickCommand?.Invoke(entityId, abilityId, commandId);
        });
        var version = _version;
        // Without a row the method ends with _isSetData still true, as it does when ShowUnit
        // fails.
        if (!ConfigLoader.CommandDisplayInfoMap.TryGetValue(commandId, out var row))
        {
            MLog.Error?.Log(LogModule.Interact + "Nothing says how command " + commandId + " is shown.");
            return;
        }
        if (row.displayInfoType == InteractDisplayInfoType.Default)
        {
            View.hintTextLabelPro.value = row.displayMessage;
            if (FlagData.IconDB.TryGetValue(row.iconAsset, out var icon))
                await MuiUtil.ShowPicture(View.interactionImage, icon);
        }
        else if (row.displayInfoType == InteractDisplayInfoType.ByUnitTemplate && !await ShowUnit(entityId))
            return;
        // If the version is unchanged the right side is false and the flag drops. If another fill
        // began during an await it is true, and the flag stays as that fill left it.
        _isSetData &= version != _version;
    }

    /// What designers let one do with this thing itself. False when that is nothing.
    public bool SetBaseInteractTip(NetObjectData netObject, Action<InteractTransitionAssetItem> onClickCallback, InteractKey keyType)
    {
        EntityId = netObject.EntityId;
        var guid = netObject.EditorInfoData?.EditorGuid;
        // A missing guid, one that isn't a whole number and one without a transition all end here.
        // EntityId has been set by then even though the result is false.
        if (!int.TryParse(guid, CultureInfo.InvariantCulture, out var flag) || !FlagData.InteractTransitionDB.TryGetValue(flag, out var transition))
        {
            MLog.Error?.Log(LogModule.Interact + "Nobody says what can be done with object " + netObject.EntityId + ", guid: " + guid);
            return false;
        }
        SetData(transition.InteractName, BaseInteractPicture, () => onClickCallback(transition), keyType).Forget();
        return true;
    }

    /// Shows itself when its picture has come.
    public async Task SetData(string desc, string icon, Action onClick, InteractKey keyType)
    {
        Begin(keyType, onClick);
        View.hintTextLabelPro.value = desc;
        var version = _version;
        // Stops when the picture didn't load, the view has gone or a newer fill has begun, so an
        // old answer can't show the hint.
        if (!await MuiUtil.ShowPicture(View.interactionImage, icon) || _baseView == null || version != _version)
            return;
        _isSetData = false;
        Show();
    }

    /// The name and picture of the kind of thing that it is.
    async Task<bool> ShowUnit(ulong entityId)
    {
        // The view is tested after the load because it may go during the wait, and the lines below
        // write to it.
        if (!DataManager.TryQuery(entityId, out NetObjectData? thing)
            || await EditorConfigManager.LoadConfig<Character>(thing.EditorInfoData?.EditorGuid) is not { } unit || _baseView == null)
        {
            MLog.Error?.Log(LogModule.Interact + "Nobody says what object " + entityId + " is.");
            return false;
        }
        View.hintTextLabelPro.value = unit.characterName;
        // A unit without an icon clears the picture that an earlier fill may have left.
        View.interactionImage.Style.BackgroundImage = unit.icon == null ? null : new TexturePicture(unit.icon);
        return true;
    }

    void Begin(InteractKey keyType, Action onClick)
    {
        (_keyType, _onClick, _isSetData) = (keyType, onClick, true);
        // From here on loads begun by earlier fills count as outdated.
        _version++;
        Disappear();
    }
}
