/*
 * Checks with two handles for one reference that a load completes in the next frame, that
 * releasing one handle before then only cancels its own callback, and that a null reference gives
 * null and a logged message.
 */
namespace Fernhallow.Tests;

public sealed class AssetReferenceTests
{
    private sealed class Hat : AssetReference
    {
        public override string ID { get; set; } = "hat";

        public override bool ValidateAsset() => true;
    }

    [Fact]
    public void An_asset_is_loaded_in_the_next_frame_unless_its_reference_was_released_before()
    {
        using var game = new HeadlessGame();
        var hat = new Hat();
        Resources.Register("Tests/Hat", () => hat);
        var (loaded, reference) = (new List<Hat?>(), new AddressableReference("Tests/Hat"));
        var handle = AddressablesManager.LoadAddressableAsset<Hat>(reference)!;
        // The callback can still be set after the call, because the load completes in a later
        // frame.
        handle.OnComplete = loaded.Add;
        var released = AddressablesManager.LoadAddressableAsset<Hat>(reference)!;
        released.OnComplete = loaded.Add;
        released.Release();
        Assert.Empty(loaded);
        game.Step();
        Assert.Same(hat, Assert.Single(loaded));
        handle.Release();
        // Releasing a handle twice has to be harmless.
        handle.Release();
        Assert.False(handle.asyncOperation.IsValid);
        game.Expect("Asset reference is null");
        Assert.Null(AddressablesManager.LoadAddressableAsset<Hat>(null));
    }
}
