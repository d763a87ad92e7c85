using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using SharpGLTF.Schema2;

namespace Content.Steps;

/// <summary>
/// Cooks models in the binary form of glTF. Everything in the file's scene becomes one mesh, with a part for each material.
/// </summary>
sealed class MeshStep : IStep
{
    public string[] Endings => [".glb"];

    public int Version => 1 + 100 * MeshFile.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var model = Read(file);
        var import = new MeshImport();
        foreach (var node in Node.Flatten(model.DefaultScene ?? throw new InvalidDataException("the model has no scene")))
            if (node.Mesh != null)
                import.Add(node);
        output.AddMesh(file.Address, import.ToMesh());
    }

    static ModelRoot Read(SourceFile file)
    {
        try
        {
            return ModelRoot.ParseGLB(file.Bytes);
        }
        catch (Exception fault)
        {
            throw new InvalidDataException($"the model is invalid: {fault.Message.Split('.')[0]}");
        }
    }
}
