/*
 * Advances one shared time wheel on each manager update, without passing it deltaTime.
 */
namespace Veyra.Base.Framework;

public sealed class TimeWheelManager : BaseManager<TimeWheelManager>
{
    public static TimeWheel Global { get; } = new();

    protected override void OnUpdate(float deltaTime) => Global.Update();
}
