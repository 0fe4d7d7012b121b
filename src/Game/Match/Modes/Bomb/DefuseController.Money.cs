using Quorvane.Engine;
using Quorvane.Relay;
using Quorvane.Zandrove.Player;
using Quorvane.Zandrove.Relay;
using Quorvane.Zandrove.Weapons;

namespace Quorvane.Zandrove.Match;

/// <summary>What the local player earns, buys and keeps. Each client changes only its own player's money and points.</summary>
public sealed partial class DefuseController
{
    static readonly Logger Log = Logger.Create(typeof(DefuseController));

    /// <summary>From the end of a round until its survivor has a new body.</summary>
    readonly List<WeaponSkinKey> kept = [];

    WeaponBuyZone[] buyZones = [];

    public override bool BuyingEnabled => true;

    public override bool BuyingAllowed => IsBuyWindowOpen && LocalPlayer is { } player && IsInBuyZone(player);

    protected override string ShopHours => LocalPlayer == null ? LocalizedTerms.Defuse.BuyNextRound : LocalizedTerms.Defuse.ShopHours.With(Rules.WeaponBuyTime);

    public override string SourceOfExperience => LocalizedTerms.Defuse.Experience;

    /// <summary>Guns only, and none that the player has already.</summary>
    public override bool CanBuy(WeaponParameters weapon) =>
        weapon is GunParameters && LocalRoomPlayer.GetMoney() >= weapon.Cost && LocalPlayer?.Weaponry.HasWeapon(weapon.Id) != true;

    /// <summary>Only what has come is paid for.</summary>
    public override void GiveWeapon(WeaponParameters weapon)
    {
        base.GiveWeapon(weapon);
        if (LocalPlayer?.Weaponry.HasWeapon(weapon.Id) == true)
            LocalRoomPlayer.AddMoney(-weapon.Cost);
    }

    /// <summary>Survivors keep their guns, but not the bomb.</summary>
    public void PrepareRoundStart()
    {
        if (RelayNetwork.Client.Room!.GetRoundNumber() > 1 && LocalPlayer is { } survivor)
        {
            kept.Clear();
            kept.AddRange(survivor.Weaponry.Weapons.OfType<GunController>().Select(static gun => new WeaponSkinKey(gun.Id, gun.SkinId)));
        }

        SpawnPlayer();
    }

    /// <summary>A row for the weapon itself holds over the one for its kind.</summary>
    public int GetKillReward(WeaponParameters weapon)
    {
        ArgumentNullException.ThrowIfNull(weapon);
        int? money = Array.FindLast(Rules.WeaponIdRewards, reward => reward.WeaponId == weapon.Id)?.RewardMoney
            ?? Array.FindLast(Rules.GunTypeRewards, reward => reward.GunType == weapon.Id.GunTypeOf())?.RewardMoney;
        if (money == null)
            Log.Error($"A kill with the {weapon.Id} pays nothing: assets/data/modes/Defuse.json has no reward for it or its kind.");
        return money ?? 0;
    }

    protected override void OnPlayerKilled(HitEventArgs hit)
    {
        if (hit.WeaponParameters.Id == WeaponId.Bomb)
            return;
        base.OnPlayerKilled(hit);
        LocalRoomPlayer.AddRoundKill();
        if (CurrentStateId == GameStateId.RoundRunning && RelayNetwork.Client.Room!.Players.IsTeamEliminated(LocalTeam.Opposite()))
            PlaySoundEvent(DefuseSoundEvents.LastKill);
        Reward(GetKillReward(hit.WeaponParameters), Rules.KillPoints);
    }

    protected override void OnOtherPlayerKilled(HitEventArgs hit)
    {
        base.OnOtherPlayerKilled(hit);
        hit.Shooter.AddRoundKill();
        if (Spectator.IsActive && !SpectatorController.HasTargets && hit.WeaponParameters.Id != WeaponId.Bomb)
            ShowLastKill(hit);
    }

    protected override void OnPlayerAssist(HitEventArgs hit)
    {
        base.OnPlayerAssist(hit);
        LocalRoomPlayer.AddRoundAssist();
        LocalRoomPlayer.AddPlayerScore(Rules.AssistancePoints);
    }

    protected override void OnSuicide()
    {
        base.OnSuicide();
        LocalRoomPlayer.AddPlayerScore(Rules.SuicidePoints);
    }

    /// <summary>
    /// For each state that this client enters. Whoever was away at the beginning of the match or at the end of a round gets it with the next one.
    /// </summary>
    void SettleMoney(byte state)
    {
        if (state is GameStateId.WaitingForPlayers or GameStateId.WarmUp)
            LocalRoomPlayer.SetMoney(Rules.MaxMoney);
        if (state < GameStateId.RoundStarting || IsDecided)
            return;
        bool isEnding = state == GameStateId.RoundEnding;
        int over = RelayNetwork.Client.Room!.GetRoundNumber() - (isEnding ? 0 : 1);
        int money = LocalRoomPlayer.GetMoney();
        if (LocalRoomPlayer.FindPaidRounds() is not { } paid)
        {
            money = Rules.StartMoney;   // also for whoever joins later
            paid = isEnding ? over - 1 : over;
        }
        else if (paid == over)
        {
            return;
        }

        if (paid < over && LocalTeam != Team.None)
            money = Math.Min(Rules.MaxMoney, money + GetRoundReward());
        LocalRoomPlayer.SetMoneyAfterRounds(money, over);
    }

    /// <summary>For the last round that is over. The more rounds a side loses in a row, the more it gets for the next one.</summary>
    int GetRoundReward()
    {
        RelayRoom room = RelayNetwork.Client.Room!;
        return LocalTeam == room.GetRoundWinner().Team
            ? Rules.WinTeamReward
            : Math.Min(Rules.MaxLossReward, Rules.LossReward + (Rules.ConsecutiveLossReward * (room.GetLossStreak(LocalTeam) - 1)));
    }

    void Reward(int money, int points)
    {
        AddMoney(money);
        LocalRoomPlayer.AddPlayerScore(points);
    }

    void AddMoney(int amount) => LocalRoomPlayer.SetMoney(Math.Min(Rules.MaxMoney, LocalRoomPlayer.GetMoney() + amount));

    /// <summary>What the player has kept, or else a pistol; and the kit of all defenders. The best gun is in hand.</summary>
    void GiveEquipment(PlayerController player)
    {
        if (!kept.Exists(static gun => gun.WeaponId.SlotIndexOf() == WeaponIds.PistolSlot))
            kept.Add(new WeaponSkinKey(Rules.DefaultPistolId, WeaponManager.Instance.GetEquippedSkinId(Rules.DefaultPistolId)));
        foreach (WeaponSkinKey gun in kept)
            GiveWeaponWithSkin(gun.WeaponId, gun.SkinId);
        kept.Clear();
        player.Weaponry.SelectFallbackSlot();
        if (player.Team == Team.Ct)
            GiveWeaponById(WeaponId.DefuseKit);
    }

    /// <summary>Who comes late has only what is left of the round's time.</summary>
    void OpenShop()
    {
        RelayClient client = RelayNetwork.Client;
        StartWeaponBuyWindow(CurrentStateId < GameStateId.RoundStarting ? client.ServerTime : client.Room!.GetRoundStartTime(), Rules.WeaponBuyTime);
    }

    void FindBuyZones()
    {
        buyZones = [.. World.FindComponents<WeaponBuyZone>()];
        foreach (Team side in new[] { Team.Ct, Team.Tr })
        {
            if (!Array.Exists(buyZones, zone => zone.Team == side))
                throw new InvalidOperationException($"The level {Level.Name} has no buy zone for {side}. Add one to its level.json, or take the bomb mode out of its data file.");
        }
    }

    bool IsInBuyZone(PlayerController player)
    {
        foreach (WeaponBuyZone zone in buyZones)
        {
            if (zone.Team == player.Team && zone.Contains(player.Transform.Position))
                return true;
        }

        return false;
    }
}
