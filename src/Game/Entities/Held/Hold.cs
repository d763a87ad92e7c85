/*
 * Keeps one place of the hand list and the model that belongs to it. Update starts LoadModel
 * without waiting when the item changes, so showing, hiding, another change or the owner's end can
 * all happen during a load. isShown and PropId hold what is wanted by now, and LoadModel compares
 * with them after it has waited.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Authored;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Modules.BigWorld;

/// A place for one thing in somebody's hand. Its model hangs there, seen or not.
public sealed class Hold(Controller owner, int slotIndex)
{
    bool isShown;

    public int SlotIndex { get; } = slotIndex;

    /// 0 for an empty place.
    public int PropId { get; private set; }

    /// Null until it has loaded.
    public HoldItemData? HoldItemData { get; private set; }

    public SceneObject? Obj { get; private set; }

    /// The server has been told of a change and has yet to say what is here now.
    public bool IsUpdating { get; set; }

    public void Update(HoldData? data)
    {
        IsUpdating = false;
        var propId = data?.NormalItem?.PropId ?? 0;
        // The same item again keeps its model, so an update that changes something else loads
        // nothing.
        if (propId == PropId)
            return;
        // Has to come before PropId is set, because Dispose makes it 0.
        Dispose();
        PropId = propId;
        if (propId > 0)
            LoadModel(propId).Forget();
    }

    public void Show() => SetShown(true);

    public void Hide() => SetShown(false);

    public void Dispose()
    {
        // isShown is left as it was, so a new thing in a hand that is in use appears at once.
        Obj.Alive()?.Destroy();
        (Obj, HoldItemData, PropId) = (null, null, 0);
    }

    void SetShown(bool value)
    {
        isShown = value;
        if (Obj.Alive() is { } model)
            model.IsActive = value;
    }

    async Task LoadModel(int propId)
    {
        if (!ConfigLoader.ItemMap.TryGetValue(propId, out var item))
        {
            MLog.Error?.Log(LogModule.Gameplay + "Hold: there is no item " + propId);
            return;
        }
        var thing = await EditorConfigManager.LoadConfig<Character>(item.guid);
        if (thing is not { holdItemData: { } data, prefab: { } template })
        {
            MLog.Error?.Log(LogModule.Gameplay + "Hold: nothing says how the item " + propId + " is held");
            return;
        }
        // If the item goes 5, 7, 5, two loads for 5 are under way; the second to finish finds Obj
        // set and destroys its copy.
        var model = await template.InstantiateAsync();
        // Meanwhile he may hold something else, or be gone.
        if (model == null || PropId != propId || Obj != null || owner.Alive() == null)
        {
            model?.Destroy();
            return;
        }
        (HoldItemData, Obj) = (data, model);
        // Without the named bone it hangs from the owner's root.
        model.Transform.SetParent(owner.Transform.FindDeep(data.BaseInfo.PivotName) ?? owner.Transform, keepWorldPose: false);
        model.Transform.SetLocalPose(data.BaseInfo.HoldItemPos, Angles.ToRotation(data.BaseInfo.HoldItemRot));
        model.Transform.LocalScale = new Vector3(thing.modelScale);
        // Show or Hide may have been called when there was no model to switch.
        model.IsActive = isShown;
        // This is a second wait, in which the model can be destroyed; the effect then has no
        // parent and is destroyed too.
        if (data.EffectInfo.EffectPath != "" && await LoaderManager.InstantiateAsync(data.EffectInfo.EffectPath) is { } effect)
            if (model.Alive() != null)
                effect.Transform.SetParent(model.Transform, keepWorldPose: false);
            else
                effect.Destroy();
    }
}
