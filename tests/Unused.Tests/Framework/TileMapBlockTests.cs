/*
 * Checks how blocks of a map go from locked through unlocking and claimable to unlocked, and how
 * this affects the blocks that require them. NewBlock builds a block with its icons, fill group
 * and garbage and spawns it; the first frame then sets its state. Blocks register themselves under
 * their id in a static dictionary, which is why ids have to be unique and destroyed blocks have to
 * leave it. The tests drive blocks by calls, by saved data or by letting time pass, and read the
 * state and the visible objects.
 */
namespace Fernhallow.Tests;

public sealed class TileMapBlockTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_claimed_block_makes_the_blocks_that_require_it_available()
    {
        var (first, second) = (NewBlock("first"), NewBlock("second"));
        // Both blocks need the same two others. By default one claimed block is enough;
        // allBlocksNeeded asks for both, and is set before the first frame evaluates it.
        var (any, all) = (NewBlock("any", first, second), NewBlock("all", first, second));
        all.allBlocksNeeded = true;
        _game.Step();
        Assert.Equal((true, false), (first.buyIcon!.Active, any.buyIcon!.Active));

        first.StartUnlockingTilemapBlock();
        _game.Run(1);
        Assert.Equal((TilemapUnlockableState.Unlocking, false, 1f), (first.State, first.buyIcon.Active, first.fillCanvasGroup!.Opacity));
        first.StartUnlockingTilemapBlock(); // a second call changes nothing
        // This makes 2.4 seconds since the first call but only 1.4 since the second, so the
        // countdown must have gone on without a new start.
        _game.Run(1.4f);
        Assert.Equal((TilemapUnlockableState.Claimable, false, true, 0f),
            (first.State, first.IsUnlockingEnabled, first.claimIcon!.Active, first.fillCanvasGroup.Opacity));
        // The garbage stays until the block is claimed, not just until the time is over.
        Assert.True(first.blockGarbage[0].Active);
        first.UnlockTilemapBlock();
        Assert.Equal((false, false, true, false),
            (first.blockGarbage[0].Active, first.claimIcon.Active, any.buyIcon.Active, all.buyIcon!.Active));
        // This block was never started, so claiming has to work without the countdown too.
        second.UnlockTilemapBlock();
        Assert.True(all.buyIcon.Active);
    }

    [Fact]
    public void Saved_blocks_keep_their_state_when_their_scene_is_loaded_again()
    {
        // The second round uses the same ids. If the destroyed blocks of the first round were
        // still registered, the new ones would be ignored as duplicates.
        for (var load = 0; load < 2; load++)
        {
            var (open, begun) = (NewBlock("open"), NewBlock("begun"));
            // One block gets its data before its first frame and the other after it, as both
            // orders have to work. Data that is unlocked but not claimed leads straight to the
            // unlocked state and is marked as claimed.
            open.MySaveData = new TilemapUnlockableBlockSaveData("open") { IsUnlocked = true };
            _game.Step();
            // The flags are missing from this text and stay false, so the timer id alone shows
            // that the unlocking had begun.
            begun.MySaveData = RecordJson.Read<TilemapUnlockableBlockSaveData>("""{"_blockId":"begun","_timerId":"begun"}""")!;
            Assert.Equal((TilemapUnlockableState.Unlocked, true, false),
                (open.State, open.MySaveData.IsClaimed, open.blockGarbage[0].Active));
            Assert.Equal((TilemapUnlockableState.Unlocking, false), (begun.State, begun.buyIcon!.Active));
            _game.Run(2.1f);
            Assert.Equal(TilemapUnlockableState.Claimable, begun.State);
            Assert.Same(begun, TilemapUnlockableBlock.UnlocabkeBlocksDictionary["begun"]);
            open.Owner.Destroy();
            begun.Owner.Destroy();
            _game.Step();
        }
        Assert.Empty(TilemapUnlockableBlock.UnlocabkeBlocksDictionary);
    }

    [Fact]
    public void A_second_block_with_the_same_id_is_ignored()
    {
        var first = NewBlock("hill");
        _game.Expect("two blocks \"hill\"");
        var second = NewBlock("hill");
        _game.Step();
        // Neither saved data nor a start may wake the ignored block, and the first block must not
        // react to them, although it has the same id.
        second.MySaveData = new TilemapUnlockableBlockSaveData("hill", "hill", isUnlocked: true, isClaimed: false);
        second.StartUnlockingTilemapBlock();
        _game.Run(2.5f);
        Assert.Equal((TilemapUnlockableState.Locked, TilemapUnlockableState.None), (first.State, second.State));
    }

    [Fact]
    public void A_derived_block_can_set_its_own_condition_for_unlocking()
    {
        var block = new SelectableBlock { blockID = "sleepy", buyIcon = new SceneObject("buy") { Position = new Vector2(3, 4) } };
        _game.Spawn(new SceneObject("sleepy").With(block).Holding(block.buyIcon));
        _game.Step();
        // Without a position of its own, the block uses that of its buy icon, (3, 4); the stump
        // set below takes precedence over it.
        Assert.Equal((false, new Vector2(3, 4)), (block.buyIcon.Active, block.PositionToSpawnChapeador));
        block.positionToSpawnChapeador = _game.Spawn(new SceneObject("stump") { Position = new Vector2(5, 6) });
        block.IsSelected = true;
        // The icon doesn't follow IsSelected by itself within the frame, so the condition has to
        // be evaluated again here.
        block.HandleUnlockingEnabledUpdate();
        Assert.Equal((true, new Vector2(5, 6)), (block.buyIcon.Active, block.PositionToSpawnChapeador));
    }

    [Fact]
    public void Block_data_can_be_converted_to_a_dictionary_and_back()
    {
        var saved = new TilemapUnlockableBlockSaveData("hill") { TimerID = "hill", IsUnlocked = true };
        var copy = new TilemapUnlockableBlockSaveData();
        copy.SetData(saved.ToDictionary());
        // Comparing the JSON covers the stored fields together, without naming them one by one.
        Assert.Equal(RecordJson.Write(saved), RecordJson.Write(copy));
        var (text, clone) = (RecordJson.Write(saved), saved.Clone());
        clone.IsClaimed = true;
        Assert.Equal(text, RecordJson.Write(saved));
        // Keys missing from the dictionary reset their fields to empty texts and false instead of
        // keeping the old values.
        copy.SetData(new Dictionary<string, object>());
        Assert.Equal("""{"_blockId":"","_timerId":"","_isUnlocked":false,"_isClaimed":false}""", RecordJson.Write(copy));
    }

    private TilemapUnlockableBlock NewBlock(string id, params TilemapUnlockableBlock[] needed)
    {
        var (buy, claim, fill, debris) = (new SceneObject("buy"),
            new SceneObject("claim"), new SceneObject("fill") { Components = { new Group() } }, new SceneObject("debris"));
        var block = new TilemapUnlockableBlock
        {
            blockID = id, buyIcon = buy, claimIcon = claim, fillCanvasGroup = fill.Get<Group>(), blockGarbage = [debris],
            blocksNeeded = needed,
        };
        _game.Spawn(new SceneObject(id) { Components = { block }, Children = { buy, claim, fill, debris } });
        return block;
    }

    /// <summary>A block that can only be unlocked while it is selected.</summary>
    private sealed class SelectableBlock : TilemapUnlockableBlock
    {
        /// <summary>
        /// The selection is an additional condition: the rules of the base class, such as the
        /// needed blocks, still apply.
        /// </summary>
        public override bool IsUnlockingEnabled => IsSelected && base.IsUnlockingEnabled;
    }
}
