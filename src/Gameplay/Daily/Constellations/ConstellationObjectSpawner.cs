/*
 * Fills the list of star signs with one card per sign, each with the neighbours born under it. The
 * work starts in OnEnabled, which runs it once; SpawnConstellations then checks its data, creates
 * the cards and has CharacterIconUI add the icons.
 */
namespace Fernhallow;

/// <summary>Creates the cards of all star signs when the player opens the list for the first time.</summary>
public sealed class ConstellationObjectSpawner : Component
{
    /// <summary>
    /// Keeps a second set of cards from being added when the list is enabled again.
    /// </summary>
    private bool hasSpawned;

    public required SceneObject contentParent { get; init; }
    public Template? constellationTemplate { get; init; } = Resources.Load<Template>(ConstellationCard.PathInResources);
    public Template? characterIconTemplate { get; init; } = Resources.Load<Template>(CharacterIconUI.PathInResources);
    public CharNaturesAndSignData? naturesAndSignsData { get; init; } =
        Resources.Load<CharNaturesAndSignData>(CharNaturesAndSignData.Path);
    public CharactersDatabase? charactersDatabase { get; init; } = Resources.Load<CharactersDatabase>(CharactersDatabase.Path);

    public void SpawnConstellations()
    {
        if (naturesAndSignsData is not { Constellations.Count: > 0 } signs)
        {
            Log.Error("❌ NaturesAndSignsData no está asignado o no tiene constelaciones.");
            return;
        }
        // Checked before the loop, because GetCharactersByConstellation relies on the database
        // being there.
        if (charactersDatabase == null)
        {
            Log.Error("❌ CharactersDatabase no está asignado.");
            return;
        }
        foreach (var (type, data) in signs.Constellations)
        {
            // A template without the card component is logged, and the loop goes on with the next
            // sign.
            if (constellationTemplate!.Instantiate(contentParent).Get<ConstellationObjectUI>() is { } card)
            {
                card.SetupConstellation(data);
                SpawnCharacterIcons(card, GetCharactersByConstellation(type));
            }
            else
            {
                Log.Error("❌ Prefab does not have ConstellationObjectUI attached!");
            }
        }
    }

    public IReadOnlyList<CharactersData> GetCharactersByConstellation(ConstellationTypes type) => charactersDatabase!.BornUnder(type);

    /// <summary>
    /// Fill removes the card's old icons first, so calling this again for the same card does not
    /// double them.
    /// </summary>
    public void SpawnCharacterIcons(ConstellationObjectUI card, IReadOnlyList<CharactersData> characters) =>
        CharacterIconUI.Fill(card, characters, characterIconTemplate!);

    protected override void OnEnabled()
    {
        if (hasSpawned) return;
        SpawnConstellations();
        hasSpawned = true;
    }
}
