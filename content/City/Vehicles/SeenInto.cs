namespace City.Vehicles;

/// <summary>Makes the panes of traffic cars transparent, and adds what is visible behind them: seats, and the roof from below.</summary>
static class SeenInto
{
    const int Cloth = 0x8A6A52, Dark = 0x24262C;

    /// <summary>Returns the body without its panes, and the panes.</summary>
    internal static (MeshData Body, MeshData Glass) Make(CarShape car, MeshData mesh)
    {
        var inside = Inside(car);
        return (Join((mesh, IsSolid), (inside, static _ => true)), Join((mesh, static vertex => !IsSolid(vertex))));

        static bool IsSolid(Vertex vertex) => vertex.Surface.Kind != SurfaceKind.Glass;
    }

    /// <summary>Returns the panes without the one in the driver's door.</summary>
    internal static MeshData OpenWindow(CarShape car, MeshData glass)
    {
        return new MeshData { Vertices = glass.Vertices,
            Indices = [.. glass.Indices.Chunk(3).Where(triangle => !IsDriversPane(triangle)).SelectMany(static triangle => triangle)] };

        bool IsDriversPane(uint[] triangle)
        {
            var middle = triangle.Aggregate(Vector3.Zero, (sum, corner) => sum + glass.Vertices[corner].Position / 3);
            return middle.X < -car.Roof.Z * .9f && middle.Z > car.Doors[1];
        }
    }

    /// <summary>
    /// Returns the point on the ground below the driver. It is shifted by the height of the seat, because the driver's animation is made
    /// for a standard one.
    /// </summary>
    internal static Vector3 SeatOf(CarShape car) =>
        new(-Cabin.SeatSide, car.Seats switch { SeatHeight.Low => -0.16f, SeatHeight.Standard => 0, _ => 0.22f }, car.Rows[0]);

    static MeshData Inside(CarShape car)
    {
        // The lower body has an arched, painted lid below the windows. A dark floor above it hides the paint.
        var (belt, length) = (car.TopAt(0) + 0.055f, car.Base.X - car.Base.Y - 0.3f);
        var shaper = new Shaper().With(Dark);
        shaper.Box(new Vector3(0, belt, (car.Base.X + car.Base.Y) / 2), new Vector3(car.Base.Z * 2 - 0.1f, 0.02f, length));
        shaper.With(Paints.Cream).Box(new Vector3(0, car.Height - 0.09f, (car.Roof.X + car.Roof.Y) / 2),
            new Vector3(car.Roof.Z * 2 - 0.06f, 0.02f, car.Roof.X - car.Roof.Y - 0.04f));
        shaper.With(Cloth);
        foreach (var row in car.Rows)
            foreach (var side in new[] { -1, 1 })
                shaper.Box(new Vector3(side * Cabin.SeatSide, belt + 0.06f, row - 0.34f), new Vector3(0.42f, 0.18f, 0.1f));
        return shaper.ToMesh();
    }

    /// <summary>Joins the meshes into one. Each comes with a filter: triangles whose first corner it rejects are left out.</summary>
    static MeshData Join(params ReadOnlySpan<(MeshData Mesh, Func<Vertex, bool> IsWanted)> meshes)
    {
        var vertices = new List<Vertex>();
        var indices = new List<uint>();
        foreach (var (mesh, isWanted) in meshes)
        {
            var numbers = new Dictionary<uint, uint>();
            foreach (var corner in mesh.Indices.Chunk(3).Where(triangle => isWanted(mesh.Vertices[triangle[0]]))
                .SelectMany(static triangle => triangle))
            {
                if (!numbers.TryGetValue(corner, out var number))
                {
                    numbers[corner] = number = (uint)vertices.Count;
                    vertices.Add(mesh.Vertices[corner]);
                }
                indices.Add(number);
            }
        }
        return new MeshData { Vertices = [.. vertices], Indices = [.. indices] };
    }
}
