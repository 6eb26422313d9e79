namespace Fernhallow.Tests;

public sealed class TileMapBlockTests : IDisposable
{
    private readonly HeadlessGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_block_is_cleared_claimed_and_opens_the_way_to_the_next()
    {
        var (first, second) = (NewBlock("first"), NewBlock("second"));
        var (any, all) = (NewBlock("any", first, second), NewBlock("all", first, second));
        all.allBlocksNeeded = true;
        _game.Step();
        Assert.Equal((true, false), (first.buyIcon!.Active, any.buyIcon!.Active));

        first.StartUnlockingTilemapBlock();
        _game.Run(1);
        Assert.Equal((TilemapUnlockableState.Unlocking, false, 1f), (first.State, first.buyIcon.Active, first.fillCanvasGroup!.Opacity));
        first.StartUnlockingTilemapBlock(); // an impatient tap changes nothing
        _game.Run(1.4f);
        Assert.Equal((TilemapUnlockableState.Claimable, false, true, 0f),
            (first.State, first.IsUnlockingEnabled, first.claimIcon!.Active, first.fillCanvasGroup.Opacity));
        Assert.True(first.blockGarbage[0].Active);
        first.UnlockTilemapBlock();
        Assert.Equal((false, false, true, false),
            (first.blockGarbage[0].Active, first.claimIcon.Active, any.buyIcon.Active, all.buyIcon!.Active));
        second.UnlockTilemapBlock();
        Assert.True(all.buyIcon.Active);
    }

    [Fact]
    public void Saved_blocks_go_on_where_they_were_also_when_their_scene_is_loaded_again()
    {
        for (var load = 0; load < 2; load++)
        {
            var (open, begun) = (NewBlock("open"), NewBlock("begun"));
            open.MySaveData = new TilemapUnlockableBlockSaveData("open") { IsUnlocked = true };
            _game.Step();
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
    public void A_second_block_with_the_same_id_stays_out_of_everything()
    {
        var first = NewBlock("hill");
        _game.Expect("two blocks \"hill\"");
        var second = NewBlock("hill");
        _game.Step();
        second.MySaveData = new TilemapUnlockableBlockSaveData("hill", "hill", isUnlocked: true, isClaimed: false);
        second.StartUnlockingTilemapBlock();
        _game.Run(2.5f);
        Assert.Equal((TilemapUnlockableState.Locked, TilemapUnlockableState.None), (first.State, second.State));
    }

    [Fact]
    public void Whoever_derives_from_a_block_decides_what_opens_it_and_where_somebody_comes()
    {
        var block = new SleepyBlock { blockID = "sleepy", buyIcon = new SceneObject("buy") { Position = new Vector2(3, 4) } };
        _game.Spawn(new SceneObject("sleepy").With(block).Holding(block.buyIcon));
        _game.Step();
        Assert.Equal((false, new Vector2(3, 4)), (block.buyIcon.Active, block.PositionToSpawnChapeador));
        block.positionToSpawnChapeador = _game.Spawn(new SceneObject("stump") { Position = new Vector2(5, 6) });
        block.IsSelected = true;
        block.HandleUnlockingEnabledUpdate();
        Assert.Equal((true, new Vector2(5, 6)), (block.buyIcon.Active, block.PositionToSpawnChapeador));
    }

    [Fact]
    public void The_dictionary_form_keeps_all_fields_and_takes_missing_ones_as_empty()
    {
        var saved = new TilemapUnlockableBlockSaveData("hill") { TimerID = "hill", IsUnlocked = true };
        var copy = new TilemapUnlockableBlockSaveData();
        copy.SetData(saved.ToDictionary());
        Assert.Equal(RecordJson.Write(saved), RecordJson.Write(copy));
        var (text, clone) = (RecordJson.Write(saved), saved.Clone());
        clone.IsClaimed = true;
        Assert.Equal(text, RecordJson.Write(saved));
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

    /// <summary>Only opens for whoever has woken it.</summary>
    private sealed class SleepyBlock : TilemapUnlockableBlock
    {
        public override bool IsUnlockingEnabled => IsSelected && base.IsUnlockingEnabled;
    }
}
