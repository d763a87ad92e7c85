/*
 * Lets TabRow mark the chosen tab without knowing its widget type.
 */
namespace Veyra.Play.Wardrobe;

public interface ITab
{
    void ToggleSelectStyle(bool isSelected);
}
