/*
 * Sorts an actor's sprites by name once, when it is created, and then applies looks to them chunk
 * by chunk. For each kind that has a sprite of the chunk's target name, Apply turns the influence
 * mask into a set of Changes, and Change carries them out. Extra sprites of a chunk become
 * children of the target. Apply only adds these, so Clean has to run before a new look if the old
 * extras should go.
 */
namespace Fernhallow.Narrative;

/// <summary>The sprites of an actor, sorted by what their names contain, and how looks change each kind.</summary>
internal sealed class ActorRenderers
{
    /// <summary>
    /// Marks the children that AddExtras creates, so that Clean can tell them from the actor's own.
    /// </summary>
    private const string Extra = "Extra_";

    /// <summary>In this order: a part called "Skin_Hair" is skin.</summary>
    private static readonly string[] _kinds = ["Skin", "Cloth", "Hair", "Sprite_", "Item_", "FaceDeco_"];

    /// <summary>
    /// Has the same order as _kinds. Apply chooses its rules by this index, so a change to the
    /// order there must be made in its switch too.
    /// </summary>
    private readonly Dictionary<string,
        SpriteRenderer>[] _byKind = [.. _kinds.Select(static _ => new Dictionary<string, SpriteRenderer>(StringComparer.Ordinal))];

    internal ActorRenderers(SceneObject actor)
    {
        // Inactive sprites are included, because a look can switch them on. A sprite that finds no
        // free place is left out: of three called "Skin_Hair", the first is skin, the second hair,
        // and the third is never changed.
        foreach (var sprite in actor.GetBelow<SpriteRenderer>(inactive: true))
        {
            var name = sprite.Owner.Name;
            for (var i = 0; i < _kinds.Length; i++)
            {
                // A second one of the same name is tried as the next kind.
                if (name.Contains(_kinds[i], StringComparison.Ordinal) && _byKind[i].TryAdd(name, sprite)) break;
            }
        }
    }

    [Flags]
    private enum Changes
    {
        None = 0,
        Shown = 1,
        Picture = 2,
        Order = 4,
        Color = 8,
        Place = 16,
        Scale = 32,
        Bare = 64,
        /// <summary>
        /// Scale isn't part of it, so among the sorted sprites only hats and items are scaled.
        /// </summary>
        Whole = Shown | Picture | Order | Color | Place,
    }

    /// <summary>Looked for in the order skin, clothes, hair, sprites, items, face.</summary>
    internal SpriteRenderer? Find(string name) => _byKind.Select(k => k.GetValueOrDefault(name)).FirstOrDefault(static s => s != null);

    internal void Clean()
    {
        foreach (var sprite in _byKind.SelectMany(static k => k.Values))
        {
            // Copied to an array first, because destroying a child can change the list that is
            // being read.
            foreach (var child in sprite.Owner.Children.Where(static c => c.Name.Contains(Extra, StringComparison.Ordinal)).ToArray())
                child.Destroy();
        }
    }

    internal void Apply(VisualConfigurationChunkData chunk, BodyConfigMask influence)
    {
        foreach (var (kind, sprites) in _byKind.Index())
        {
            if (!sprites.TryGetValue(chunk.targetGameObjectName, out var sprite)) continue;
            // Sprites need a mask that is exactly Sprite; together with any other flag they stay
            // as they are. The other kinds test single flags, which may be combined.
            Change(sprite, chunk, kind switch
            {
                0 => ForSkin(influence),
                1 => ForCloth(chunk, influence),
                2 => ForHair(influence),
                3 => influence == BodyConfigMask.Sprite ? Changes.Whole : Changes.None,
                4 => influence.HasFlag(BodyConfigMask.Item)
                    ? Changes.Picture | Changes.Order | Changes.Place | Changes.Scale : Changes.None,
                _ => When(influence, BodyConfigMask.FaceDeco, Changes.Picture | Changes.Order | Changes.Place)
                    | When(influence, BodyConfigMask.FaceDecoColor, Changes.Color),
            });
        }
        // Extras are added once for each chunk, to the first sprite found, whatever the influence
        // is.
        if (Find(chunk.targetGameObjectName) is { } parent) AddExtras(parent, chunk);
    }

    private static Changes When(BodyConfigMask influence, BodyConfigMask flag, Changes changes) =>
        influence.HasFlag(flag) ? changes : Changes.None;

    private static Changes ForSkin(BodyConfigMask influence) => When(influence, BodyConfigMask.Skin, Changes.Shown | Changes.Color)
        | When(influence, BodyConfigMask.SkinMovable, Changes.Place) | When(influence, BodyConfigMask.SkinSprite, Changes.Picture);

    /// <summary>
    /// The flags add up: HairWithoutColor with HairColor changes all that Hair does except the
    /// order.
    /// </summary>
    private static Changes ForHair(BodyConfigMask influence) => When(influence, BodyConfigMask.Hair, Changes.Whole)
        | When(influence, BodyConfigMask.HairWithoutColor, Changes.Shown | Changes.Picture | Changes.Place)
        | When(influence, BodyConfigMask.HairColor, Changes.Color);

    private static Changes ForCloth(VisualConfigurationChunkData chunk, BodyConfigMask influence)
    {
        // Layers without a picture of their own leave what is there.
        var layered = chunk.sprite == null ? Changes.None : Changes.Whole;
        // Cloth wins over the layered flags, and within it ClothHat wins over Naked. With
        // ClothHat, clothes without "_hat_" in their name aren't touched.
        if (influence.HasFlag(BodyConfigMask.Cloth))
        {
            if (influence.HasFlag(BodyConfigMask.ClothHat))
            {
                return chunk.targetGameObjectName.Contains("_hat_", StringComparison.Ordinal)
                    ? Changes.Shown | Changes.Picture | Changes.Order | Changes.Place | Changes.Scale : Changes.None;
            }
            return influence.HasFlag(BodyConfigMask.Naked) ? Changes.Bare : Changes.Whole;
        }
        if (influence.HasFlag(BodyConfigMask.LayeredCloth)) return layered;
        // The mask lets all of these changes through if the chunk has a picture, and none if it
        // hasn't.
        return layered & (When(influence, BodyConfigMask.ClothLayeredPositionOnly, Changes.Place)
            | When(influence, BodyConfigMask.ClothLayeredSpriteOnly, Changes.Picture)
            | When(influence, BodyConfigMask.ClothLayeredSortingOnly, Changes.Order));
    }

    private static void Change(SpriteRenderer sprite, VisualConfigurationChunkData to, Changes changes)
    {
        if (changes.HasFlag(Changes.Shown)) sprite.Owner.Active = to.enabled;
        if (changes.HasFlag(Changes.Picture)) sprite.Picture = to.sprite;
        if (changes.HasFlag(Changes.Bare)) sprite.Picture = null;
        if (changes.HasFlag(Changes.Order)) sprite.Order = to.sortingOrder;
        // A whole change without a picture keeps the old tint. A partial one, such as HairColor
        // alone, sets the tint even then.
        if (changes.HasFlag(Changes.Color) && (to.sprite != null || changes != Changes.Whole)) sprite.Tint = to.color;
        if (changes.HasFlag(Changes.Place)) (sprite.Owner.Position, sprite.Owner.Transform.Angle) = (to.positionOffSet, to.rotationOffset);
        if (changes.HasFlag(Changes.Scale)) sprite.Owner.Transform.Scale = to.localScale;
    }

    private static void AddExtras(SpriteRenderer parent, VisualConfigurationChunkData chunk)
    {
        foreach (var extra in chunk.extraObjects)
        {
            // The name contains none of the words in _kinds, so an instance created later for the
            // same actor doesn't sort extras in as parts. Applying a chunk twice without Clean
            // between adds its extras twice.
            var added = new SceneObject(Extra + "NewRenderer")
            {
                Position = extra.positionOffSet,
                Components = { new SpriteRenderer { Picture = extra.sprite, Order = extra.sortingOrder, Tint = extra.color } },
            };
            (added.Transform.Angle, added.Transform.Scale) = (extra.rotationOffset, extra.localScale);
            parent.Owner.Children.Add(added);
        }
    }
}
