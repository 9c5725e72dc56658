/*
 * Builds the hair presets of one model from the art in its hair folder. The constructor registers
 * every hair material and reads the colours, the model's sets and the position of the head bone.
 * Add then makes the scalp, the front and back styles, and finally the sets and fallbacks, which
 * look the styles up on the shelf. Each style becomes groups of brush strands plus bone chains
 * that move them, and everything passes through Dye, which gives it the default set's colour.
 */
using Kelvo.Content.Assets;
using Kelvo.Content.Sources;
using KelvoCore.Authoring;
using KelvoCore.Common.SpecificTypes;
using Color = Kelvo.Engine.Color;

namespace Kelvo.Content.Presets;

/// <summary>
/// The scalp's cover, the fronts, the backs and their sets. All come in one colour: the editor keeps the one that is worn.
/// </summary>
internal sealed class HairPresets
{
    private const string Front = "Level1.HairFront", Back = "Level1.HairBack", Scalp = "scalp";

    private static readonly Color OutlineFactor = new(0.48f, 0.4f, 0.52f);

    private readonly BaseModel model;
    private readonly PresetShelf shelf;
    private readonly Dictionary<string, string> materialIds;
    private readonly Dictionary<string, HairColor> colors;
    private readonly HairSetArt[] sets;
    /// <summary>
    /// The position of the head bone, which is subtracted from every strand point and joint to make
    /// them relative to it.
    /// </summary>
    private readonly Vector3 head;

    public HairPresets(BaseModel model, PresetShelf shelf)
    {
        this.model = model;
        this.shelf = shelf;
        // AddMaterial uses the model field, so that must be assigned first. The keys of this file
        // are the names by which styles refer to materials, and "scalp" has to be among them.
        materialIds = model.Art.Read<Dictionary<string, ToonArt>>("hair/materials.json")
            .ToDictionary(pair => pair.Key, AddMaterial);
        colors = model.Art.Read<HairColorsArt>("hair/colours.json").Colours.ToDictionary(color => color.Id);
        sets = Array.FindAll(model.Art.Read<HairSetsArt>("hair/sets.json").Sets, set => set.Model == model.Type);
        head = new SkeletonMessages(model.Skeleton.Bones).PositionOf(HairBuilder.HeadBone);
    }

    /// <summary>
    /// Each model needs exactly one default set: none or two make Single throw as soon as anything
    /// is dyed.
    /// </summary>
    private HairSetArt DefaultSet => sets.Single(set => set.Default);

    public void Add()
    {
        // The scalp goes on the shelf but is not offered, so it has no display name.
        shelf.Single("Level1.BaseHair", PresetShelf.Default, draft => AddScalp(draft.Preset));
        foreach (var (category, files) in new[] { (Front, "front-*.json"), (Back, "back-*.json") })
            foreach (var style in model.Art.ReadAll<HairStyleArt>($"hair/{model.Type}", files))
                shelf.Offer(shelf.Single(category, style.Number, draft => AddStyle(draft.Preset, style)), style.Name);

        foreach (var set in sets)
        {
            // The sets refer to a front and a back by style number, so both loops over the styles
            // must have finished by now.
            var group = shelf.Set(
                "Level0.HairSet", set.Default ? PresetShelf.Default : set.Id, [shelf[Front, set.Front], shelf[Back, set.Back]]);
            shelf.Offer(group, set.Name);
        }

        // The back "101" and the front "001" must exist for every model.
        shelf.FallBack(Front, shelf[Back, "101"]);
        shelf.FallBack(Back, shelf[Front, "001"]);
    }

    private string AddMaterial(KeyValuePair<string, ToonArt> material)
    {
        // Shade and highlight pictures are optional and stay null when absent, but the lit picture
        // is required.
        string? Texture(string? file) => file is null ? null : model.Textures.Of($"hair/textures/{file}");

        var (name, surface) = material;
        return model.Parts.AddMaterial(new ToonSurface($"Hair_{name}", surface, Texture(surface.LitPicture)!)
        {
            Shade = Texture(surface.ShadePicture),
            ShadeReach = 0.1f,
            Glows = true,
            Glow = Texture(surface.HighlightPicture),
            OutlineFactor = OutlineFactor,
        });
    }

    private void AddScalp(PresetBuilder preset)
    {
        // Textures repeat: at the very edge of its picture the clear hairline would pick up the solid crown and draw a seam.
        var scalp = model.Art.Model($"hair/{model.Type}/BaseHair.glb");
        // Squeezes the vertical coordinate away from both edges: 0 becomes 0.02, 0.5 stays and 1
        // becomes 0.98. The ref variable writes straight into the mesh's array, so this has to
        // come before the part is made from it.
        foreach (ref var uv in scalp.Meshes[0].UV.AsSpan())
            uv.Y = float.Lerp(0.02f, 0.98f, uv.Y);

        // Whatever material the model file names, the part gets the scalp's.
        var part = model.Parts.NewPart("BaseHair", scalp, _ => materialIds[Scalp]);
        preset.AddPartGroup(
            model.Parts.AddGroup("BaseHair", new Pb.PartGroup { PartSubCategory = Pb.PartSubCategory.Head }, part));
        Dye(preset, preset.MaterialOf(materialIds[Scalp]));
    }

    private void AddStyle(PresetBuilder preset, HairStyleArt style)
    {
        // Groups that name the same material share one Material object, which is added and dyed
        // once per style.
        var materials = style.Groups.Select(group => group.Material).Distinct()
            .ToDictionary(name => name, name => Dye(preset, preset.AddMaterial(materialIds[name])));
        // Collects the strands of all groups by id, because a chain may move strands from several
        // of them. Ids must therefore be unique within the whole style, as a repeated one makes
        // Add throw.
        var strands = new Dictionary<string, BrushHair>();
        foreach (var art in style.Groups)
        {
            var group = AddGroup(preset.Hair, materials[art.Material], art.Parameters);
            foreach (var strand in art.Strands)
                strands.Add(strand.Id, AddStrand(preset.Hair, group, strand));
        }

        foreach (var chain in style.Bones)
        {
            // Joints are shifted by the same offset as the strand points, so that bones and hair
            // stay aligned. All strands exist by now, and an id that the style lacks throws when
            // the chain's strands are looked up.
            var joints = Array.ConvertAll(chain.Joints, joint => joint - head);
            preset.Hair.AddChain(
                chain.Name, joints, chain.Strands.Select(id => strands[id]), chain.Stiffness, chain.Gravity, chain.Radius);
        }
    }

    /// <summary>
    /// The first settings object shapes the strands and the second places their texture. The width
    /// curve is added to the hair on the way, since the group refers to it only by id.
    /// </summary>
    private static BrushHairGroup AddGroup(HairBuilder hair, Material material, StrandGroupShape shape) => hair.AddGroup(
        material,
        new()
        {
            WidthScale = shape.WidthScale,
            ThicknessScale = shape.ThicknessScale,
            TwistAmplitude = -shape.TwistAmplitude, // A mirrored screw turns the other way.
            TwistDistortion = shape.TwistDistortion,
            DivisionCount = shape.DivisionCount,
            CrossSection = shape.CrossSection,
            HairWidthCurveId = hair.AddWidthCurve(shape.WidthCurve),
        },
        new()
        {
            TextureOffsetX = shape.TextureOffsetX,
            TextureWidthScale = shape.TextureWidthScale,
            TextureHeightDistortion = shape.TextureHeightDistortion,
        });

    /// <summary>
    /// Only the position is shifted; the normal and the texture coordinates do not depend on where
    /// the head is.
    /// </summary>
    private BrushHair AddStrand(HairBuilder hair, BrushHairGroup group, StrandArt strand) => hair.AddStrand(
        group,
        strand.Points.Select(point => new ControlPoint(point.Position - head, point.Normal, point.Uv)),
        new() { WidthScale = strand.Parameters.WidthScale, ThicknessScale = strand.Parameters.ThicknessScale },
        new()
        {
            TextureOffsetX = strand.Parameters.TextureOffsetX,
            TextureHeightDistortion = strand.Parameters.TextureHeightDistortion
        });

    /// <summary>
    /// The colour comes from the default set even for styles that belong to other sets, so a front
    /// and a back from different sets match. The material is returned so that the call can wrap the
    /// one that adds it.
    /// </summary>
    private Material Dye(PresetBuilder preset, Material material)
    {
        var color = colors[DefaultSet.Colour];
        preset.SetHairColors(material, color.Lit, color.Shade, color.Highlight);
        return material;
    }
}
