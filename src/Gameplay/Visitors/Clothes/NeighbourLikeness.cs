namespace Fernhallow;

/// <summary>Dresses the figure in a neighbour's portrait like the neighbour in the village, also after a change of clothes.</summary>
public sealed class NeighbourLikeness(string id) : Component
{
    internal static SceneObject Compose(CharactersData data) => new("Figure")
    {
        Components = { VisitorTemplate.FigureOf(data), new CharacterClothesController(), new NeighbourLikeness(data.ID) },
    };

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
