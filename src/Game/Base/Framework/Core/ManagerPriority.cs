namespace Veyra.Base.Framework;

/// <summary>Order in which managers are ticked. Lower numbers come first.</summary>
public static class ManagerPriority
{
    public const int Net = -1;
    public const int Input = 0;

    /// <summary>Managers that simulate the movement of characters.</summary>
    public const int Tavro = 1;
    public const int Data = 2;
    public const int Default = 100;
    public const int Mui = 200;
    public const int Tween = 300;
    public const int Aoi = 400;
}
