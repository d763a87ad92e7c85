/*
 * Tells the kinds of popup apart; `PopupInfoConfirm`, for one, reports `Confirm`.
 */
namespace Veyra.Gameplay.Modules.UI;

public enum PopupType { Confirm, Picture, Result, ResultTitle, ConfirmTitle }
