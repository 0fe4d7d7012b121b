-- A store as the first release wrote it: two players with money, items, pictures and everything else that they can have.
BEGIN TRANSACTION;
CREATE TABLE accounts (
    id text primary key,
    name text not null,
    search_name text not null,
    avatar_id text not null default '',
    device_token text not null default '',
    created integer not null) strict;
INSERT INTO accounts VALUES('10000001','Anna','ANNA','d80a2d1089be6d790a7c4e860fe87757','',1798624388589);
INSERT INTO accounts VALUES('10000002','Boris','BORIS','7e543171633124d0ac67d254347a82e1','',1798624388589);
CREATE TABLE sign_in_tokens (
    hash blob primary key,
    player text not null references accounts on delete cascade,
    expires integer not null) strict, without rowid;
INSERT INTO sign_in_tokens VALUES(X'0df89317e02535902d116be0f27294a75145339bf4af53fb35131aea8071a0e1','10000002',9223372036854775807);
INSERT INTO sign_in_tokens VALUES(X'55579b557896d0ce1764c47fed644f9b35f58bad620674af23f356d80ed0c503','10000001',9223372036854775807);
CREATE TABLE tickets (
    hash blob primary key,
    player text not null references accounts on delete cascade,
    game text not null,
    version text not null,
    expires integer not null) strict, without rowid;
INSERT INTO tickets VALUES(X'00112233','10000001','game','1',1799000000000);
CREATE TABLE avatars (
    id text primary key,
    player text not null unique references accounts on delete cascade,
    image blob not null) strict;
INSERT INTO avatars VALUES('d80a2d1089be6d790a7c4e860fe87757','10000001',X'ffd8ffe000104a464946');
INSERT INTO avatars VALUES('7e543171633124d0ac67d254347a82e1','10000002',X'ffd8ffe000104a464946');
CREATE TABLE relations (
    player text not null references accounts on delete cascade,
    other text not null references accounts on delete cascade,
    relation integer not null,
    primary key (player, other)) strict, without rowid;
INSERT INTO relations VALUES('10000001','10000002',3);
INSERT INTO relations VALUES('10000002','10000001',3);
CREATE TABLE groups (
    id text primary key,
    name text not null) strict;
INSERT INTO "groups" VALUES('0123456789abcdef0123456789abcdef','Anna, Boris');
CREATE TABLE messages (
    id integer primary key autoincrement,
    chat text not null,
    sender text not null references accounts on delete cascade,
    text text not null,
    time integer not null) strict;
INSERT INTO messages VALUES(1,'10000001 10000002','10000001','Good luck; 100%!',1767000000000);
CREATE TABLE conversations (
    player text not null references accounts on delete cascade,
    chat text not null,
    partner text references accounts on delete cascade,
    "group" text references groups on delete cascade,
    unread integer not null default 0,
    deleted integer not null default 0,
    primary key (player, chat)) strict, without rowid;
INSERT INTO conversations VALUES('10000001','10000001 10000002','10000002',NULL,0,0);
INSERT INTO conversations VALUES('10000001','group 0123456789abcdef0123456789abcdef',NULL,'0123456789abcdef0123456789abcdef',0,0);
INSERT INTO conversations VALUES('10000002','10000001 10000002','10000001',NULL,1,0);
CREATE TABLE clans (
    name text primary key,
    search_name text not null unique,
    type integer not null) strict;
INSERT INTO clans VALUES('Foxes','FOXES',1);
CREATE TABLE clan_members (
    player text primary key references accounts on delete cascade,
    clan text not null references clans on delete cascade,
    role text not null,
    rank integer not null,
    permissions integer not null) strict;
INSERT INTO clan_members VALUES('10000001','Foxes','Leader',100,511);
CREATE TABLE clan_requests (
    clan text not null references clans on delete cascade,
    player text not null references accounts on delete cascade,
    invited integer not null,
    primary key (clan, player)) strict, without rowid;
INSERT INTO clan_requests VALUES('Foxes','10000002',1);
CREATE TABLE balances (
    player text not null references accounts on delete cascade,
    currency integer not null,
    hundredths integer not null check (hundredths >= 0),
    primary key (player, currency)) strict, without rowid;
INSERT INTO balances VALUES('10000001',101,9988050);
INSERT INTO balances VALUES('10000001',102,1000000);
INSERT INTO balances VALUES('10000002',101,10000000);
INSERT INTO balances VALUES('10000002',102,1000000);
CREATE TABLE items (
    id integer primary key autoincrement,
    player text not null references accounts on delete cascade,
    definition integer not null,
    quantity integer not null check (quantity > 0),
    flags integer not null default 0) strict;
INSERT INTO items VALUES(1,'10000001',401,1,2);
INSERT INTO items VALUES(2,'10000002',401,1,2);
INSERT INTO items VALUES(9,'10000001',10001,1,0);
INSERT INTO items VALUES(10,'10000001',401,7,2);
INSERT INTO items VALUES(11,'10000002',70001,1,0);
CREATE TABLE rewards (
    player text not null references accounts on delete cascade,
    reward text not null,
    times integer not null,
    last integer not null,
    primary key (player, reward)) strict, without rowid;
INSERT INTO rewards VALUES('10000001','code WELCOME',1,1767000000000);
CREATE TABLE statistics (
    player text not null references accounts on delete cascade,
    name text not null,
    value real not null,
    primary key (player, name)) strict, without rowid;
INSERT INTO statistics VALUES('10000001','kills',42.0);
CREATE TABLE files (
    player text not null references accounts on delete cascade,
    name text not null,
    content blob not null,
    primary key (player, name)) strict;
INSERT INTO files VALUES('10000001','settings',X'010203');
CREATE TABLE analytics (
    id integer primary key autoincrement,
    player text not null,
    time integer not null,
    name text not null,
    detail text not null,
    value integer not null,
    flag integer not null) strict;
INSERT INTO analytics VALUES(1,'10000001',1767000000000,'start','',1,0);
DELETE FROM sqlite_sequence;
INSERT INTO sqlite_sequence VALUES('items',11);
INSERT INTO sqlite_sequence VALUES('messages',1);
INSERT INTO sqlite_sequence VALUES('analytics',1);
CREATE INDEX messages_of_chat on messages (chat, id);
CREATE INDEX members_of_group on conversations ("group") where "group" is not null;
CREATE INDEX members_of_clan on clan_members (clan);
CREATE INDEX items_of_player on items (player);
PRAGMA user_version=1;
COMMIT;
