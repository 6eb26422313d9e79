namespace Fernhallow.Visitors;

/// <summary>A second figure of a neighbour, for a portrait: it always wears what the neighbour wears in the village.</summary>
public sealed class NeighbourLikeness(string id) : Component
{
    /// <summary>All portraits have one size; who is small in the village is not small in a talk.</summary>
    internal static SceneObject Compose(CharactersData data)
    {
        var figure = new Figure { Drawing = data.Figure, Outfit = data.Outfit };
        if (data.Skin.Length > 0) figure.Tones["skin"] = Color.Hex(data.Skin);
        return new SceneObject("Figure") { Components = { figure, new CharacterClothesController(), new NeighbourLikeness(data.ID) } };
    }

    protected override void OnCreated()
    {
        Dress(id);
        Listen<Action<string>>(Dress, static d => CharactersManager.OnCharacterClothesUpdated += d,
            static d => CharactersManager.OnCharacterClothesUpdated -= d);
    }

    private void Dress(string characterID)
    {
        if (characterID == id && CharactersManager.Instance is { } village && village.GetCharacterById(id, out var neighbour))
            Require<CharacterClothesController>().SetupClothes(neighbour!.ClothesData);
    }
}
