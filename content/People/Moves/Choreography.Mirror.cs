namespace People.Moves;

/// <summary>The movements before a mirror, in which players look at their clothes. The arms never hide the clothes.</summary>
sealed partial class Choreography
{
    Clip[] BeforeMirror() =>
    [
        Pose("LookDown", 2.3f, static (p, t) =>
        {
            p.HeadTurn = new Vector3(24, 14 * Beat(t, 2.3f), 0);
            p.SpineTurn.X = 4;
            Bend(p.Right, 24, 2, 66, 0, 46);
            Bend(p.Left, 14, 4, 34, 0, 20);
        }),
        Pose("ShowHead", 2.4f, static (p, t) =>
        {
            var side = Beat(t, 2.4f);
            (p.HeadTurn, p.SpineTurn.Y) = (new Vector3(-3, 38 * side, 3 * side), 8 * side);
        }),
    ];
}
