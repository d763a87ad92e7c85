namespace Engine.Drawing;

/// Which way particles show their face.
public enum ParticleFacing
{
    Camera,

    /// Along their way, and the longer the faster they are: sparks, drops.
    Way,

    /// Up, as rings on water lie.
    Ground,

    /// They tumble: splinters.
    Tumbling,
}
