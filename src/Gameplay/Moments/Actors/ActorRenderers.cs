namespace Fernhallow;

/// <summary>Sprites of an actor by kind, such as skin, clothes or hair. The name of a sprite contains its kind.</summary>
internal sealed class ActorRenderers
{
    private const string Extra = "Extra_";

    /// <summary>If a name contains two kinds, the first one in this list counts: a sprite called "Skin_Hair" is skin.</summary>
    private static readonly string[] _kinds = ["Skin", "Cloth", "Hair", "Sprite_", "Item_", "FaceDeco_"];

    private readonly Dictionary<string, SpriteRenderer>[] _byKind =
        [.. _kinds.Select(static _ => new Dictionary<string, SpriteRenderer>(StringComparer.Ordinal))];

    internal ActorRenderers(SceneObject actor)
    {
        foreach (var sprite in actor.GetBelow<SpriteRenderer>(includeInactive: true))
        {
            var name = sprite.Owner.Name;
            for (var i = 0; i < _kinds.Length; i++)
            {
                // If this kind already has a sprite with the same name, the sprite is added to the next matching kind.
                if (name.Contains(_kinds[i], StringComparison.Ordinal) && _byKind[i].TryAdd(name, sprite)) break;
            }
        }
    }

    internal SpriteRenderer? Skin(string name) => _byKind[0].GetValueOrDefault(name);
    internal SpriteRenderer? Cloth(string name) => _byKind[1].GetValueOrDefault(name);
    internal SpriteRenderer? Hair(string name) => _byKind[2].GetValueOrDefault(name);
    internal SpriteRenderer? Sprite(string name) => _byKind[3].GetValueOrDefault(name);
    internal SpriteRenderer? Item(string name) => _byKind[4].GetValueOrDefault(name);
    internal SpriteRenderer? FaceDeco(string name) => _byKind[5].GetValueOrDefault(name);

    /// <summary>Finds a sprite by its name. The kinds are searched in the order skin, clothes, hair, sprites, items, face.</summary>
    internal SpriteRenderer? Find(string name) => _byKind.Select(k => k.GetValueOrDefault(name)).FirstOrDefault(static s => s != null);

    internal static void AddExtras(SpriteRenderer parent, VisualConfigurationChunkData chunk)
    {
        foreach (var extra in chunk.extraObjects)
        {
            var added = new SceneObject(Extra + "NewRenderer")
            {
                Position = extra.positionOffSet,
                Components = { new SpriteRenderer { Sprite = extra.sprite, Order = extra.sortingOrder, Tint = extra.color.GetColor } },
            };
            (added.Transform.Angle, added.Transform.Scale) = (extra.rotationOffset, extra.localScale);
            parent.Owner.Children.Add(added);
        }
    }

    internal void Clean()
    {
        foreach (var sprite in _byKind.SelectMany(static k => k.Values))
        {
            foreach (var child in sprite.Owner.Children.Where(static c => c.Name.Contains(Extra, StringComparison.Ordinal)).ToArray())
                child.Destroy();
        }
    }
}
