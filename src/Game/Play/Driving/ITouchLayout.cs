/*
 * Lets SetIsDriver be called on a TouchLayoutPanel without knowing its view type.
 */
namespace Veyra.Play.Driving;

public interface ITouchLayout
{
    void SetIsDriver(bool isDriver);
}
