namespace Veyra.Play.Workshop;

/// <summary>Ways that are drawn from point to point, but aren't roads.</summary>
enum DrawnWay
{
    None,
    Footpath,

    /// <summary>A way for cars across a custom crossroad.</summary>
    OwnPath,
}
