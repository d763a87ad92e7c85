namespace PicturesTests;

/// <summary>The show home in the furniture shop, with everything that can be used there, and the terrace on its roof.</summary>
public class HomeRoom() : ShopRooms("FURNITURE")
{
    const float Roof = 22;

    protected override (Vector3 Eye, Vector3 Target, float Hour)[] Views =>
    [
        (new(3.2f, 1.7f, 5.5f), new(0, 1.5f, -2), 12), (new(1.4f, 1.7f, -1.2f), new(5, 1.1f, -7), 12),
        (new(1.4f, 1.7f, -1.2f), new(-6, 1.1f, -7), 12), (new(3, 1.7f, -8.2f), new(7.9f, 0.8f, -7.9f), 12),
        (new(-1, 1.7f, -8), new(-6, 0.9f, -12), 23.9f), (new(7.3f, 1.5f, -5.4f), new(4.3f, 0.9f, -4.4f), 12),
        (new(-3, 1.7f, -5.5f), new(-8, 0.9f, -4), 12),
        (new(0, Roof + 2, -12), new(0, Roof, 0), 12), (new(-7, Roof + 3, 1), new(2, Roof - 0.5f, -9), 20),
    ];

    protected override void Build()
    {
        base.Build();
        StandingThings.Show(View.Item1, 40, isOn: true);
    }
}
