/*
 * Names four ways to show a panel; CoverTop is the default.
 */
namespace Veyra.Framework.UI;

public enum PanelShowMode { CoverTop, HideTop, CloseTop, CloseAll }
