/*
 * Cooks what driven vehicles are made of, all through the one output that Make receives. Make
 * first adds assets under fixed addresses, such as the steering wheel, the pane material and the
 * number plate signs, then lets each template class add its own. An address may be added only
 * once, so templates refer to these assets by address.
 */
using Engine.Assets;

namespace City.Vehicles;

/// <summary>Makes the vehicles that players drive: their meshes and their templates.</summary>
public sealed class VehicleRecipe : IRecipe
{
    const string Folder = "City/Vehicles";

    /// <summary>Characters of number plates, in the order of their values.</summary>
    internal const string Signs = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";

    /// <summary>
    /// The value is an index into Signs: 10 gives "SignA.mesh", and values outside 0 to 35 throw.
    /// </summary>
    internal static string SignOf(int value) => $"{Folder}/Sign{Signs[value]}.mesh";

    public void Make(IOutput output)
    {
        output.AddMesh($"{Folder}/SteeringWheel.mesh", MakeSteeringWheel());
        // VehicleParts puts this address on its glass parts, so both must change together.
        output.AddText($"{Folder}/Pane.mat",
            """{ "shader": "Standard", "keywords": ["PANE"], "blend": "Alpha", "colors": { "_BaseColor": "#FFFFFFAA" } }""",
            MaterialFile.Kind);
        for (var value = 0; value < Signs.Length; value++)
            output.AddMesh(SignOf(value), new Shaper().With(0x23272E).Letters(Signs[value..(value + 1)], default, -Vector3.UnitX,
                Vector3.UnitY, 0.075f).ToMesh());
        var hitch = new Shaper();
        CarTemplate.DrawHitch(hitch);
        output.AddMesh($"{Folder}/Hitch.mesh", hitch.ToMesh());
        foreach (var car in DrivenCar.All)
            new CarTemplate(output, car).Write();
        foreach (var bike in TwoWheelers.All)
            new TwoWheelerTemplate(output, bike).Write();
        new CraftTemplates(output).Write();
        TrailerTemplate.Write(output);
        FittedModels.Write(output);
    }

    static MeshData MakeSteeringWheel()
    {
        var shaper = new Shaper();
        Cabin.DrawWheel(shaper);
        return Occlusion.Bake(shaper.ToMesh(), reach: 0.1f);
    }
}
