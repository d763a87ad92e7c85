using Veyra.Base.Authored;

namespace Veyra.Play.Offers;

/// What can be done here. Without the panel for it nothing is offered.
public static class MuiOffers
{
    static InteractionHintPCPanel? Hints => UIManager.TryGetPanel<InteractionHintPCPanel>(PanelEnum.InteractionHintPC, out var panel)
        ? panel : null;

    static InteractionPanel? Floating => UIManager.TryGetPanel<InteractionPanel>(PanelEnum.Interaction, out var panel) ? panel : null;

    extension(MuiUtil)
    {
        /// A command of an entity, which is told who offers it, with what ability, and which it is. It waits until it is displayed.
        public static void AddInteractTip(ulong entityId, int abilityId, int commandId, Action? onClick,
            Action<ulong, int, int>? onClickCommand) =>
            Hints?.AddInteractTip(entityId, abilityId, commandId, onClick, onClickCommand);

        /// <summary>Gives the number by which it is taken away again; -1 when it can't be shown. The nearest of the first kind has the first
        /// key, and all hang beside its thing, while that is in the picture. A distance below 0 comes before all others.</summary>
        public static int AddInteractTip(string desc, string icon, Action onClick, Func<float>? distance = null,
            Func<Vector3?>? thing = null, OfferKind kind = OfferKind.Thing) =>
            Hints?.AddInteractTip(desc, icon, onClick, distance, thing, kind) ?? -1;

        /// The same for something that can be taken.
        public static void AddItemInteractTip(ulong entityId, int abilityId, int commandId, Action<ulong, int, int> onClick) =>
            Hints?.AddItemInteractTip(entityId, abilityId, commandId, onClick);

        public static void RemoveInteractTip(ulong entityId) => Hints?.RemoveInteractTip(entityId);

        public static void RemoveItemInteractTip(ulong entityId) => Hints?.RemoveItemInteractTip(entityId);

        public static void ClearServerInteractTip() => Hints?.ClearServerInteractTip();

        public static void ClearClientInteractTip(int id) => Hints?.ClearClientInteractTip(id);

        public static void ClearItemInteractTip() => Hints?.ClearItemInteractTip();

        public static void SetServerInteractTipDisplay(ulong netId, bool isShow, int cmd, int ignoreCmd) =>
            Hints?.SetServerInteractTipDisplay(netId, isShow, cmd, ignoreCmd);

        public static void ShowBaseInteractTip(NetObjectData netObject, Action<InteractTransitionAssetItem> onClickCallback) =>
            Hints?.ShowBaseInteractTip(netObject, onClickCallback);

        public static void HideBaseInteractTip() => Hints?.HideBaseInteractTip();

        public static void ShowOpenHairStoreTip(string desc, string icon, Action onClick) =>
            Hints?.ShowOpenHairStoreTip(desc, icon, onClick);

        public static void HideOpenHairStoreTip() => Hints?.HideOpenHairStoreTip();

        public static bool IsHaveClientInteractTip() => Hints?.IsHaveClientInteractTip() ?? false;

        /// Beside a thing of the world, instead of what stands there.
        public static void ShowInteractTips(InteractInfo info, Transform? followTrans) => Floating?.ShowInfo(info, followTrans);

        public static void ShowInteractTips(InteractInfo[] infos, Transform? followTrans) => Floating?.ShowInfo(infos, followTrans);

        public static void HideInteractTips() => Floating?.HideInfo();

        public static void AddInteractTip(InteractInfo info, Transform? followTrans, Action? clickAction) =>
            Floating?.AddInfo(info, followTrans, clickAction);

        public static void NewAddInteractTip(InteractInfo info, Transform? followTrans, Action<int, string>? clickAction, int commandId,
            string abilityId) =>
            Floating?.AddInfo(info, followTrans, clickAction, commandId, abilityId);

        /// A key to hold. Whoever asks for it fills its bar.
        public static InteractTipHoldWidget? AddHoldInteractTip(InteractInfo info, Transform? followTrans) =>
            Floating?.AddHoldInfo(info, followTrans);

        public static void SetInteractionTipTransform(Transform? follow)
        {
            if (Floating is { } panel)
                panel.followTransform = follow;
        }
    }
}
