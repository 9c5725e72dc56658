/*
 * Sends a freshly exported character through the local services, as an upload would: an account
 * owns a model, the received file becomes a version of it, and the facts recorded for that version
 * are checked.
 */
using Kelvo.Desktop;
using Kelvo.LocalServices;

namespace Kelvo.Content.Tests.Vrm;

public class UploadTests : ExportTest
{
    [Theory]
    [InlineData("F00")]
    [InlineData("M00")]
    public void The_services_take_what_we_export(string modelType)
    {
        using var character = new StarterCharacter(Host, modelType);
        using var services = ServiceHost.Start(LocalServicesConnection.BuiltContentFolder);
        var records = services.Records;
        var owner = records.Accounts.Enter("Ada");
        var model = records.Models.Add(owner, null, new ModelChange { Character = new("Mio") });
        using var file = records.Files.Receive("model_file", new MemoryStream(Export(character)));
        records.Versions.Add(model, file, new VendorNotes());

        // The model is fetched again because its version was added after `model` was made; the
        // lookup also proves that the model leads to that version.
        var facts = records.Versions.Find(records.Models.Get(model.Id, owner).VersionId)!.Facts;
        Assert.True(facts is { Triangles: > 1000, Joints: > 15, Morphs: > 0, Textures: > 0 }, $"{facts}");
        // Materials and shadings are parallel lists, one shading to a material.
        Assert.Equal(facts.Materials.Count, facts.Shadings.Count);
    }
}
