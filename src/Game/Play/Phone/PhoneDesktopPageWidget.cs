/*
 * Puts the home screen's app widgets into one grid.
 */
namespace Veyra.Play.Phone;

public sealed class PhoneDesktopPageWidget : UIWidget<PhoneDesktopPageWidgetView>
{
    public void AddApp(DesktopAppWidget app) => View.desktopGridView.AddElement(app.RootElement!);
}
