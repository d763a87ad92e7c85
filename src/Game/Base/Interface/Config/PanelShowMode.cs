/*
 * Lists the show modes of a panel; CoverTop is the default.
 */
namespace Veyra.Base.Interface;

public enum PanelShowMode { CoverTop, HideTop, CloseTop, CloseAll }
