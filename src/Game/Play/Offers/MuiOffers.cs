using Veyra.Base.Authored;

namespace Veyra.Play.Offers;

/// <summary>Shows what the player can do here. Calls have no effect while the panel is closed.</summary>
public static class MuiOffers
{
    static InteractionHintPCPanel? Hints => UIManager.TryGetPanel<InteractionHintPCPanel>(PanelEnum.InteractionHintPC, out var panel)
        ? panel : null;

    static InteractionPanel? Floating => UIManager.TryGetPanel<InteractionPanel>(PanelEnum.Interaction, out var panel) ? panel : null;

    extension(MuiUtil)
    {
        /// <summary>
        /// Adds a command of an entity. It is hidden until it is displayed. The callback gets the entity, the ability and the command.
        /// </summary>
        public static void AddInteractTip(ulong entityId, int abilityId, int commandId, Action? onClick,
            Action<ulong, int, int>? onClickCommand) =>
            Hints?.AddInteractTip(entityId, abilityId, commandId, onClick, onClickCommand);

        /// <summary>
        /// Adds an offer. Returns the ID for removing it, or -1 if it can't be shown. Offers get their keys in the order of their kind, and
        /// within a kind the nearest comes first. A negative distance puts an offer before all others. All offers are shown beside the
        /// object of the first one, while that object is visible.
        /// </summary>
        public static int AddInteractTip(string desc, string icon, Action onClick, Func<float>? distance = null,
            Func<Vector3?>? thing = null, OfferKind kind = OfferKind.Thing) =>
            Hints?.AddInteractTip(desc, icon, onClick, distance, thing, kind) ?? -1;

        /// <summary>Returns the text for a label that shows the key of an offer; empty while it has none.</summary>
        public static string KeyOfInteractTip(int id) => Hints?.KeyOf(id) ?? "";

        /// <summary>Adds an item that can be picked up.</summary>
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

        /// <summary>Shows a tip beside an object, in place of the previous ones.</summary>
        public static void ShowInteractTips(InteractInfo info, Transform? followTrans) => Floating?.ShowInfo(info, followTrans);

        public static void ShowInteractTips(InteractInfo[] infos, Transform? followTrans) => Floating?.ShowInfo(infos, followTrans);

        public static void HideInteractTips() => Floating?.HideInfo();

        public static void AddInteractTip(InteractInfo info, Transform? followTrans, Action? clickAction) =>
            Floating?.AddInfo(info, followTrans, clickAction);

        public static void NewAddInteractTip(InteractInfo info, Transform? followTrans, Action<int, string>? clickAction, int commandId,
            string abilityId) =>
            Floating?.AddInfo(info, followTrans, clickAction, commandId, abilityId);

        /// <summary>Adds a tip with a key to hold. The caller sets its progress.</summary>
        public static InteractTipHoldWidget? AddHoldInteractTip(InteractInfo info, Transform? followTrans) =>
            Floating?.AddHoldInfo(info, followTrans);

        public static void SetInteractionTipTransform(Transform? follow)
        {
            if (Floating is { } panel)
                panel.followTransform = follow;
        }
    }
}
