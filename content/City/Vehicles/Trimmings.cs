namespace City.Vehicles;

/// <summary>Draws the small parts that traffic cars and drivable cars share.</summary>
static class Trimmings
{
    const int Trim = 0x23272E;

    /// <summary>Height in metres of the middle of the number plates above the sill.</summary>
    internal const float PlateHeight = 0.17f;

    /// <summary>Distance in metres by which the faces of the number plates stand out from the ends of the car.</summary>
    internal const float PlateProud = 0.004f;

    /// <summary>Draws the dark wells of the wheels on the side with positive x, and a rim around each.</summary>
    internal static void DrawArches(Shaper shaper, CarShape car, Plan plan)
    {
        const int steps = 9;
        const float width = 0.045f, proud = 0.014f, depth = 0.07f, well = 0.32f;
        shaper.With(Trim);
        foreach (var z in new[] { car.FrontAxle, car.RearAxle })
        {
            // The corners of the well's back are hidden in the body.
            var (x, top) = (car.HalfWidth - well + 0.02f, car.Wheel + car.Arch);
            shaper.Quad(new Vector3(x, car.Sill, z - car.Arch), new Vector3(x, top, z - car.Arch), new Vector3(x, top, z + car.Arch),
                new Vector3(x, car.Sill, z + car.Arch));
            for (var i = 0; i < steps; i++)
            {
                shaper.Quad(At(z, i, 0), At(z, i, width), At(z, i + 1, width), At(z, i + 1, 0));
                shaper.Quad(At(z, i, 0), At(z, i + 1, 0), At(z, i + 1, 0, well), At(z, i, 0, well));
                // The outer edge reaches into the body, which curves away below the rim.
                shaper.Quad(At(z, i + 1, width), At(z, i, width), At(z, i, width, depth), At(z, i + 1, width, depth));
            }
        }

        // The rim ends above the sill, where the body curves inwards.
        Vector3 At(float z, int i, float outward, float inward = 0)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * (0.08f + 0.84f * i / steps));
            var along = z - cos * (car.Arch + outward);
            return new Vector3(plan.HalfWidthAt(along) + proud - inward, car.Sill + sin * (car.Wheel + car.Arch - car.Sill + outward),
                along);
        }
    }

    /// <summary>Draws the number plate at one end of the car: 1 for the front, -1 for the rear.</summary>
    internal static void DrawPlate(Shaper shaper, CarShape car, int way)
    {
        var face = new Vector3(0, car.Sill + PlateHeight, way > 0 ? car.Front + PlateProud : car.Rear - PlateProud);
        // The bumper is curved, so the plate has a holder that fills the gap.
        shaper.With(Trim).Box(face - new Vector3(0, 0, way * 0.056f), new Vector3(0.48f, 0.135f, 0.1f));
        shaper.With(0xE8E6DC).Box(face - new Vector3(0, 0, way * 0.005f), new Vector3(0.46f, 0.115f, 0.01f));
    }

    /// <summary>Draws the mirror of one side with its arm. The arm is dark, the mirror has the colour of the car.</summary>
    internal static void DrawMirror(Shaper shaper, CarShape car, int way, Color32 color, Surface surface)
    {
        var middle = new Vector3(way * (car.HalfWidth + 0.07f), car.TopAt(0) + 0.09f, car.Doors[0] - 0.18f);
        shaper.With(Trim).Box(middle - new Vector3(way * 0.11f, 0.07f, 0), new Vector3(0.16f, 0.05f, 0.05f));
        (shaper.Color, shaper.Surface) = (color, surface);
        shaper.Box(middle, new Vector3(0.16f, 0.12f, 0.08f), 0.03f);
    }

    /// <summary>Draws a level board that ends at the walls of the car, which come closer at its rear corners.</summary>
    internal static void DrawBoard(Shaper shaper, Plan plan, float height, float front, float rear, float halfWidth, float gap)
    {
        const int steps = 6;
        for (var i = 0; i < steps; i++)
        {
            var (from, to) = (float.Lerp(front, rear, (float)i / steps), float.Lerp(front, rear, (i + 1f) / steps));
            shaper.Sheet(At(from, -1), At(from, 1), At(to, 1), At(to, -1));
        }

        Vector3 At(float z, int way) => new(way * MathF.Min(halfWidth, plan.HalfWidthAt(z) - gap), height, z);
    }
}
