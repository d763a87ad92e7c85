namespace Engine.Drawing;

public sealed class Rain() : Downfall(1600, fall * 11)
{
    static readonly Vector3 fall = Vector3.Normalize(new Vector3(0.09f, -1, 0.05f));
    static readonly Color32 color = new(214, 226, 240);

    protected override void Write(QuadWriter quads, int number, Vector3 at, float distance, float height)
    {
        if (height < 0)
            return;
        // Drops are as wide as a pixel at any distance. Narrower ones would appear broken, wider ones like bars.
        var side = Vector3.Normalize(Vector3.Cross(fall, at - quads.Eye)) * (distance * 0.001f);
        var length = fall * 0.55f;
        quads.Add(at + length - side, at - side, at + side, at + length + side,
            color.WithAlpha(ThinNear(150 - 5 * distance, distance)), glow: 70);
    }
}
