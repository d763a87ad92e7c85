/*
 * Carries the category whose commands CommandButtonMgr lists when this button is clicked.
 */
namespace Veyra.Play.Console;

public sealed class CommandCategoryButton : MButton
{
    public string Category { get; init; } = "";
}
