/*
 * Loads a preview of the player with the saved parts, puts a part selection beside it and sends
 * the result to the server on request. OnOpen wires the events first, then creates the picker and
 * the model, checking after each wait that the view still exists. Choosing a part changes only the
 * preview's body, which Save later reads. Subclasses supply the elements and decide between
 * clothes and face, which also sets the camera and the offered parts.
 */
using Engine.Interface;
using Veyra.Protocol;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Base class of panels that change the player's appearance. The player sees a preview; other players see the result after it is saved.
/// </summary>
public abstract class LookPanelBase<TView> : UIPanel<TView> where TView : UIView, new()
{
    const int Width = 720, Height = 900;

    AppearanceSelectionWidget picker = null!;
    ModelPart? model;
    bool isSending;

    protected abstract (MButton Save, MImage Model, Element Detail) Elements { get; }

    /// <summary>Whether the panel changes clothes, and not the face, hair and skin.</summary>
    protected abstract bool IsOfClothes { get; }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.ShowCommonBackButton();
        Listen(TipEvents.PressCommonBackButton, () => GoBack());
        // Until the preview has loaded, model is null and a choice has no effect.
        Listen(WardrobeEvents.RoleCreateSwitchAppearance, (_, part) => model?.Body.ChangePart(part.id).Forget());
        Elements.Save.onClick = () => Save().Forget();
        if (DataManager.Player?.BaseInfo is not { } info
            || await UIManager.CreateWidget<AppearanceSelectionWidget>() is not { } made || !HasView)
            return;
        picker = made;
        var root = picker.RootElement!;
        root.Style.Position = Position.Absolute;
        root.Style.Width = root.Style.Height = Length.Percent(100);
        root.Picking = Picking.Ignore;
        Elements.Detail.Add(root);
        var worn = info.PartList.Values.Select(static part => new AvatarPart { PartId = part.PartId, ItemId = part.ItemId }).ToArray();
        var shown = await MuiModelTool.ShowModel((Gender)info.Gender, worn, Width, Height, IsOfClothes);
        // If the panel closed during loading, OnClose ran while the field was still null, so the
        // finished model has to be removed here.
        if (!HasView && shown != null)
            MuiModelTool.ClearModel(shown.index);
        if (!HasView || shown == null)
            return;
        model = shown;
        // Headwear would hide the hair and face that are being edited.
        model.Body.IsHeadBare = !IsOfClothes;
        model.ShowIn(Elements.Model);
        // The model must be set before the parts are listed, since its gender and worn parts
        // determine the list and the selection.
        picker.SetModel(model.Body);
        if (IsOfClothes)
            picker.ShowDressUpUI([.. Ware.OfCoatRoom((int)info.Gender).Select(static ware => ware.Part!)]);
        else
            picker.ShowCreateFaceUI();
    }

    protected override void OnClose()
    {
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
        // Indexes start at 1, so 0 matches no model and nothing is removed.
        MuiModelTool.ClearModel(model?.index ?? 0);
    }

    /// <summary>
    /// The picker is still null if opening stopped before it was created.
    /// </summary>
    protected override void OnClear() => picker?.Clear();

    /// <summary>Saves the appearance. If the server refuses it, the reason is shown and the panel stays open.</summary>
    async Task Save()
    {
        if (isSending || model == null || DataManager.Player?.BaseInfo is not { } info)
            return;
        // Blocks a second save until the server has answered.
        isSending = true;
        Elements.Save.IsEnabled = false;
        // Sends the full part list of the preview, not just the changed parts.
        var isDone = await RoleManager.EditRole(new Avatar { AvatarId = info.RoleId, PartList = model.Body.ToPartList() });
        isSending = false;
        if (!HasView)
            return;
        Elements.Save.IsEnabled = true;
        if (isDone)
            UIManager.Close(this).Forget();
    }
}
