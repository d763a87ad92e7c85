/*
 * Tells popups apart by kind; an unset value means Confirm.
 */
namespace Veyra.Play.Tips;

public enum PopupType { Confirm, Picture, Result, ResultTitle, ConfirmTitle }
